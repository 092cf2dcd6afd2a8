/** A phone number has at most 13 characters, an encrypted account at least 24. */
const LONGEST_PLAIN_ACCOUNT = 13;

/** Older versions stored accounts in plain text. */
export const isEncryptedAccount = (text: string) => text.length > LONGEST_PLAIN_ACCOUNT;
