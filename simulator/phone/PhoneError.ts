/** An error of the phone itself. Its code is a string, while errors of the cloud have numbers. */
export class PhoneError extends Error {
  override readonly name = 'PhoneError';

  constructor(
    readonly code: string,
    message: string,
  ) {
    super(message);
  }
}
