/**
 * Hides a route parameter from React Navigation, which can't see private fields. Otherwise it warns about
 * functions and circular references, because they can't be serialized. The app never serializes its
 * navigation state.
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

export const wrapParams = (params: object = {}) =>
  Object.fromEntries(
    Object.entries(params).map(([name, value]) => [name, new ParamWrapper(value)]),
  );

export const unwrapParams = (params: object = {}) =>
  Object.fromEntries(
    Object.entries(params as ReturnType<typeof wrapParams>).map(([name, wrapper]) => [
      name,
      wrapper.unwrap(),
    ]),
  );
