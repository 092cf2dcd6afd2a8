/**
 * React Navigation takes parameters for data that could be stored, and warns of every function and
 * living record among them. Our screens hand each other just those, and nothing is ever stored: each
 * parameter travels in an envelope that is opened at the screen.
 */
class Envelope {
  readonly #content: unknown;

  constructor(content: unknown) {
    this.#content = content;
  }

  open(): unknown {
    return this.#content;
  }
}

/** Each in an envelope of its own. */
export const seal = (params: object = {}) =>
  Object.fromEntries(Object.entries(params).map(([name, value]) => [name, new Envelope(value)]));

export const unseal = (params: object = {}) =>
  Object.fromEntries(
    Object.entries(params as ReturnType<typeof seal>).map(([name, sealed]) => [
      name,
      sealed.open(),
    ]),
  );
