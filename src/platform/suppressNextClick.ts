/** Not needed on a phone, where a swipe never triggers a press. */
export function suppressNextClick(): void {}
