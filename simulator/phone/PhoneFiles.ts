const toPlainPath = (path: string) => path.replace(/^file:\/\//, '').replace(/(?<=.)\/+$/, '');

/** The files on the simulated phone. Paths can be file:// URLs. */
export class PhoneFiles {
  private readonly files = new Map<string, Uint8Array>();
  private readonly folders = new Set<string>();

  write(path: string, bytes: Uint8Array) {
    this.files.set(toPlainPath(path), bytes);
  }

  read(path: string): Uint8Array {
    const bytes = this.files.get(toPlainPath(path));
    if (!bytes) {
      throw new Error(`There is no file ${toPlainPath(path)}`);
    }
    return bytes;
  }

  isFile(path: string): boolean {
    return this.files.has(toPlainPath(path));
  }

  exists(path: string): boolean {
    const plainPath = toPlainPath(path);
    return this.folders.has(plainPath) || this.listFiles(plainPath).length > 0;
  }

  createFolder(path: string) {
    this.folders.add(toPlainPath(path));
  }

  move(from: string, to: string) {
    const bytes = this.read(from);
    this.files.delete(toPlainPath(from));
    this.write(to, bytes);
  }

  remove(path: string) {
    const plainPath = toPlainPath(path);
    for (const file of this.listFiles(plainPath)) {
      this.files.delete(file);
    }
    for (const folder of [...this.folders]) {
      if (folder === plainPath || folder.startsWith(`${plainPath}/`)) {
        this.folders.delete(folder);
      }
    }
  }

  /** Returns the paths of all files in a folder. For the path of a file, returns only this path. */
  listFiles(plainPath: string) {
    return [...this.files.keys()].filter(
      (file) => file === plainPath || file.startsWith(`${plainPath}/`),
    );
  }
}
