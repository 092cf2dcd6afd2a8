/** A mobile number is at most this long. An encrypted account has 24 characters or more. */
const LONGEST_PLAIN_ACCOUNT = 13;

/** Older versions stored accounts in the clear. */
export const isEncryptedAccount = (text: string) => text.length > LONGEST_PLAIN_ACCOUNT;
