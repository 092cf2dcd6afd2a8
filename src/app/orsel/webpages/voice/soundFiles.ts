import { AppFilePaths } from '@orsel/cloud/bridges/AppFilePaths';
import { folders } from '@platform/files';

export const recordingsFolder = () => `${folders.documents}/audio`;

/** Pages choose what to play. Of the phone's files, only recordings and downloaded messages are allowed. */
export function canPagePlay(url: string): boolean {
  const allowedFolders = [`${recordingsFolder()}/`, AppFilePaths.DECRYPT_VOICE_FILE_PATH];
  return (
    /^https?:\/\//i.test(url) ||
    (allowedFolders.some((folder) => url.startsWith(folder)) && !url.includes('..'))
  );
}
