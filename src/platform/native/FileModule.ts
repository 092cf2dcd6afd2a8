import { nativeModule } from '../nativeModule';

export interface FileModuleContract {
  // The paths of the next three methods are relative to the app's documents folder.

  /** Returns hex in upper or lower case. For a missing file, returns a string that isn't a hash. */
  getFileMd5Hash(path: string): Promise<string>;
  /** Extracts all entries. The caller has checked that none points outside `folder`. */
  unzipFile(zipPath: string, folder: string): Promise<void>;
  /** Returns the bytes of the file. */
  getFileContent(path: string): Promise<number[]>;

  // The other paths are absolute paths or file:// URLs.

  /** Not used yet. */
  downloadFile(url: string, path: string): Promise<void>;
  /** Returns the path of the MP4 file. */
  convertFLVToMP4(path: string): Promise<string>;
  /** Not used yet. Returns the path of a picture taken from the video. */
  getImageFromVideo(path: string): Promise<string>;
  convertJPGToGIF(path: string): Promise<GifFile>;
}

export interface GifFile {
  fileName: string;
  filePath: string;
  /** Base64. */
  fileData: string;
}

export const FileModule = nativeModule<FileModuleContract>('FileModule');
