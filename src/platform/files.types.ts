/** Takes plain paths as well as file:// addresses. */
export interface DeviceFiles {
  exists(path: string): Promise<boolean>;
  readBase64(path: string): Promise<string>;
  /** With the folders above it; nothing when it is there. */
  createFolder(path: string): Promise<void>;
  /** Replaces a file that has the new name. */
  move(from: string, to: string): Promise<void>;
  /** A file, or a folder with all that is in it; nothing when it is missing. */
  remove(path: string): Promise<void>;
  /** Rejects, and leaves no file, unless the server gives the file. */
  download(url: string, path: string): Promise<void>;
  /** Puts the file's bytes at the address, as long as they move; resolves with the HTTP status. */
  upload(path: string, url: string, headers: Record<string, string>): Promise<number>;
}

/** The app's own folders, as paths without an ending "/". */
export interface DeviceFolders {
  documents: string;
  caches: string;
  /** Android's folder for files that take much room. */
  externalFiles: string;
  /** Where imageEditor leaves its pictures. */
  editedImages: string;
}
