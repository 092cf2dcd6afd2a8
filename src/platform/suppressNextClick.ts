/** Not needed on a phone, where pulling a list never triggers a press. */
export function suppressNextClick(): void {}
