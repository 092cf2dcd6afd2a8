/** How something of the phone itself fails: with a word for a code, where a back end has a number. */
export class PhoneError extends Error {
  override readonly name = 'PhoneFailure';

  constructor(
    readonly code: string,
    message: string,
  ) {
    super(message);
  }
}
