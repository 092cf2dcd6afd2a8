/** Ends a pull: what lies under the finger was not pressed. A phone knows that by itself. */
export function suppressNextClick(): void {}
