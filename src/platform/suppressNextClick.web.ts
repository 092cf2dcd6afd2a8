const swallow = (event: Event) => event.stopPropagation();

/** Call it when the user has pulled a list: the browser would click the element under the pointer. */
export function suppressNextClick(): void {
  window.addEventListener('click', swallow, { capture: true, once: true });
  setTimeout(() => window.removeEventListener('click', swallow, { capture: true }));
}
