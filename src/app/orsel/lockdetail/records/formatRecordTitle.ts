const ZERO_WIDTH_SPACE = '\u200B';

/** Returns the title as one paragraph. Lets phone numbers in brackets wrap at any digit. */
export const formatRecordTitle = (title = ''): string =>
  title
    .trim()
    .replace(/\r?\n/g, ' ')
    .replace(/(?<=【)[\d+]+(?=】)/g, (number) => [...number].join(ZERO_WIDTH_SPACE));
