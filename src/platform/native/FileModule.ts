import { nativeModule } from '../nativeModule';

export interface FileModuleContract {
  // The paths of these three begin in the app's documents folder

  /** In hex, of either case. For a missing file a text that is no digest. */
  getFileMd5Hash(path: string): Promise<string>;
  /** Writes each entry under its own name, wherever that leads. */
  unzipFile(zipPath: string, folder: string): Promise<void>;
  /** The file's bytes. */
  getFileContent(path: string): Promise<number[]>;

  downloadFile(url: string, path: string): Promise<void>;
  /** The path of the MP4 file. */
  convertFLVToMP4(path: string): Promise<string>;
  /** The path of a picture taken from the video. */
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
