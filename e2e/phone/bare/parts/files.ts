import { posix } from 'node:path';
import { Emitter, expoModule, type PhoneContext } from '../NativeModuleMock';
import { createCancellation, send } from '../network';

/** The folders that every app has. */
const roots = ['/app/documents', '/app/caches'];

const pathOf = (uri: string) =>
  decodeURIComponent(uri.replace(/^file:\/\//, '')).replace(/\/$/, '');

interface Options {
  httpMethod?: string;
  headers?: Record<string, string>;
  /** On iPhones "background" where nothing else is asked for. */
  sessionType?: 'background' | 'foreground';
}

const never = new Promise<never>(() => {});

/** expo-file-system: the files of ios/ and android/… that are named as these classes are. */
export const fileSystem = expoModule('FileSystem', ({ world, os }: PhoneContext) => {
  const { files } = world.phone;
  const isThere = (path: string) => roots.includes(path) || files.exists(path);

  class FileSystemPath extends Emitter {
    constructor(public uri: string) {
      super();
    }

    get path() {
      return pathOf(this.uri);
    }

    validatePath() {}

    delete() {
      if (!isThere(this.path)) {
        throw new Error(`Unable to delete: '${this.uri}' does not exist`);
      }
      files.remove(this.path);
    }
  }

  class FileSystemDirectory extends FileSystemPath {
    get exists() {
      return isThere(this.path) && !files.isFile(this.path);
    }

    create({ intermediates = false, idempotent = false }) {
      if (this.exists && !idempotent) {
        throw new Error('Unable to create: it already exists');
      }
      if (!intermediates && !isThere(posix.dirname(this.path))) {
        throw new Error('Unable to create: the folder above is missing');
      }
      files.createFolder(this.path);
    }

    listAsRecords() {
      const names = files
        .within(this.path)
        .map((file) => posix.relative(this.path, file).split('/'))
        .map(([name = '', ...below]) => ({ name, isDirectory: below.length > 0 }));
      return names.map(({ name, isDirectory }) => ({ isDirectory, uri: `${this.uri}/${name}` }));
    }
  }

  class FileSystemFile extends FileSystemPath {
    get exists() {
      return files.isFile(this.path);
    }

    get size() {
      return this.exists ? files.read(this.path).length : null;
    }

    async base64() {
      return Buffer.from(files.read(this.path)).toString('base64');
    }

    async move(to: FileSystemFile, { overwrite = false } = {}) {
      if (!isThere(posix.dirname(to.path))) {
        throw new Error('Destination does not exist');
      }
      if (to.exists && !overwrite) {
        throw new Error('Destination already exists');
      }
      files.move(this.path, to.path);
      this.uri = to.uri;
    }
  }

  class NetworkTask extends Emitter {
    private readonly life = createCancellation();
    readonly cancel = this.life.callOff;

    /** An iPhone's background session waits for a better network, for seven days. */
    protected receive<Part>(part: Promise<Part>, { sessionType }: Options): Promise<Part> {
      const waits = os === 'ios' && sessionType !== 'foreground';
      return Promise.race([waits ? part.catch(() => never) : part, this.life.calledOff]);
    }
  }

  class FileSystemDownloadTask extends NetworkTask {
    async start(url: string, to: FileSystemFile, options: Options = {}) {
      const headers = Object.entries(options.headers ?? {});
      const asked = send(world, { method: 'GET', url, headers });
      const { status, firstHalf, whole } = await this.receive(asked, options);
      if (status < 200 || status > 299) {
        throw new Error(`Unable to download: HTTP ${status}`);
      }
      if (os === 'android') {
        files.write(to.path, firstHalf);
      }
      files.write(to.path, await this.receive(whole, options));
      return to.uri;
    }
  }

  class FileSystemUploadTask extends NetworkTask {
    async start(url: string, from: FileSystemFile, options: Options) {
      const method = options.httpMethod ?? 'POST';
      const headers = Object.entries(options.headers ?? {});
      const asked = send(world, { method, url, headers, body: files.read(from.path) });
      const answer = await this.receive(asked, options);
      const body = await this.receive(answer.whole, options);
      return { status: answer.status, headers: answer.headers, body: String(body) };
    }
  }

  return {
    FileSystemFile,
    FileSystemDirectory,
    FileSystemDownloadTask,
    FileSystemUploadTask,
    // Extended as the package loads.
    FileSystemWatcher: Emitter,
    documentDirectory: 'file:///app/documents/',
    cacheDirectory: 'file:///app/caches/',
    info: (uri: string) => ({
      exists: isThere(pathOf(uri)),
      isDirectory: isThere(pathOf(uri)) && !files.isFile(pathOf(uri)),
    }),
  };
});
