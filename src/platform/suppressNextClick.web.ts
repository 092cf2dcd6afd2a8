const swallow = (event: Event) => event.stopPropagation();

/** Call it when the user has pulled a list. Otherwise the browser clicks the element under the pointer. */
export function suppressNextClick(): void {
  window.addEventListener('click', swallow, { capture: true, once: true });
  setTimeout(() => window.removeEventListener('click', swallow, { capture: true }));
}
