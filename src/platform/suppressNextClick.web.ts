const swallow = (event: Event) => event.stopPropagation();

/** Call it at the end of a swipe. Otherwise the browser clicks the element under the pointer. */
export function suppressNextClick(): void {
  window.addEventListener('click', swallow, { capture: true, once: true });
  setTimeout(() => window.removeEventListener('click', swallow, { capture: true }));
}
