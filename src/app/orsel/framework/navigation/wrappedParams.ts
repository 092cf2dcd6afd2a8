/**
 * React Navigation takes parameters for data that could be stored, and warns of every function and
 * living record among them. Our screens hand each other just those, and nothing is ever stored: each
 * parameter travels in an envelope that is opened at the screen.
 */
class ParamWrapper {
  readonly #content: unknown;

  constructor(content: unknown) {
    this.#content = content;
  }

  unwrap(): unknown {
    return this.#content;
  }
}

/** Each in an envelope of its own. */
export const wrapParams = (params: object = {}) =>
  Object.fromEntries(
    Object.entries(params).map(([name, value]) => [name, new ParamWrapper(value)]),
  );

export const unwrapParams = (params: object = {}) =>
  Object.fromEntries(
    Object.entries(params as ReturnType<typeof wrapParams>).map(([name, sealed]) => [
      name,
      sealed.unwrap(),
    ]),
  );
