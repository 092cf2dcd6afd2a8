const plain = (path: string) => path.replace(/^file:\/\//, '').replace(/(?<=.)\/+$/, '');

/** The files of the simulated phone. A path may be plain or a file:// address. */
export class PhoneFiles {
  private readonly files = new Map<string, Uint8Array>();
  private readonly folders = new Set<string>();

  write(path: string, bytes: Uint8Array) {
    this.files.set(plain(path), bytes);
  }

  read(path: string): Uint8Array {
    const bytes = this.files.get(plain(path));
    if (!bytes) {
      throw new Error(`There is no file ${plain(path)}`);
    }
    return bytes;
  }

  isFile(path: string): boolean {
    return this.files.has(plain(path));
  }

  exists(path: string): boolean {
    const name = plain(path);
    return this.folders.has(name) || this.within(name).length > 0;
  }

  createFolder(path: string) {
    this.folders.add(plain(path));
  }

  move(from: string, to: string) {
    const bytes = this.read(from);
    this.files.delete(plain(from));
    this.write(to, bytes);
  }

  /** A file, or a folder with all that is in it. */
  remove(path: string) {
    const name = plain(path);
    for (const file of this.within(name)) {
      this.files.delete(file);
    }
    for (const folder of [...this.folders]) {
      if (folder === name || folder.startsWith(`${name}/`)) {
        this.folders.delete(folder);
      }
    }
  }

  /** The paths of the files in a folder. */
  within(name: string) {
    return [...this.files.keys()].filter((file) => file === name || file.startsWith(`${name}/`));
  }
}
