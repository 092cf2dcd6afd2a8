import { getFileName } from '@orsel/foundation/utils/StringUtils';

/** Under which name the phone keeps a record's picture or video. */
export const fileNameOf = (time: number, address: string): string =>
  // What follows the path may be a signature, which changes.
  `${time}${getFileName(address.split('?')[0])}`;
