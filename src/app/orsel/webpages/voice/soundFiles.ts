import { AppFilePaths } from '@orsel/cloud/bridges/AppFilePaths';
import { folders } from '@platform/files';

export const recordingsFolder = () => `${folders.documents}/audio`;

/** Pages name what is to be played. Of the phone's files that can only be what was recorded or fetched. */
export function canPagePlay(url: string): boolean {
  const own = [`${recordingsFolder()}/`, AppFilePaths.DECRYPT_VOICE_FILE_PATH];
  return (
    /^https?:\/\//i.test(url) ||
    (own.some((folder) => url.startsWith(folder)) && !url.includes('..'))
  );
}
