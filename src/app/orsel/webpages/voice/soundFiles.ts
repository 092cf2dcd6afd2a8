import { AppFilePaths } from '@orsel/cloud/bridges/AppFilePaths';
import { folders } from '@platform/files';

export const recordingsFolder = () => `${folders.documents}/audio`;

/** Pages name what is to be played. Of the phone's files that can only be what was recorded or fetched. */
export function canPagePlay(address: string): boolean {
  const own = [`${recordingsFolder()}/`, AppFilePaths.DECRYPT_VOICE_FILE_PATH];
  return (
    /^https?:\/\//i.test(address) ||
    (own.some((folder) => address.startsWith(folder)) && !address.includes('..'))
  );
}
