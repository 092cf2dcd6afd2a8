const swallow = (event: Event) => event.stopPropagation();

/** Ends a pull: what lies under the pointer was not pressed, though the browser now clicks it. */
export function suppressNextClick(): void {
  window.addEventListener('click', swallow, { capture: true, once: true });
  setTimeout(() => window.removeEventListener('click', swallow, { capture: true }));
}
