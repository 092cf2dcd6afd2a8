const ZERO_WIDTH_SPACE = '\u200B';

/** Returns the title as one paragraph. Phone numbers in brackets may break anywhere. */
export const recordTitle = (title = ''): string =>
  title
    .trim()
    .replace(/\r?\n/g, ' ')
    .replace(/(?<=【)[\d+]+(?=】)/g, (number) => [...number].join(ZERO_WIDTH_SPACE));
