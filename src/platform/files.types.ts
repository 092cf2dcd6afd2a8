/** Accepts plain paths and file:// URLs. */
export interface DeviceFiles {
  exists(path: string): Promise<boolean>;
  readBase64(path: string): Promise<string>;
  /** Creates missing parent folders too. Does nothing if the folder exists. */
  createFolder(path: string): Promise<void>;
  /** Overwrites an existing file at `to`. */
  move(from: string, to: string): Promise<void>;
  /** Deletes a file, or a folder with its contents. Does nothing if the path doesn't exist. */
  remove(path: string): Promise<void>;
  /** Rejects on network and HTTP errors, without leaving a partial file. */
  download(url: string, path: string): Promise<void>;
  /** Sends the file by PUT and resolves with the HTTP status. Rejects if the upload stalls. */
  upload(path: string, url: string, headers: Record<string, string>): Promise<number>;
}

/** The app's own folders, as paths without a trailing "/". */
export interface DeviceFolders {
  documents: string;
  caches: string;
  /** Files of older versions of the app on Android. The app only deletes them. */
  externalFiles: string;
  /** Contains the results of `imageEditor`. */
  editedImages: string;
}
