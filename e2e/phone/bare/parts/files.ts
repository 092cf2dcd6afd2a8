import { posix } from 'node:path';
import { Emitter, expoModule, type PhoneContext } from '../NativeModuleMock';
import { createCancellation, sendHttpRequest } from '../network';

/**
 * These folders count as existing even if the file store has no entry for them, so the app can
 * create files directly in them.
 */
const existingFolders = ['/app/documents', '/app/caches'];

const uriToPath = (uri: string) =>
  decodeURIComponent(uri.replace(/^file:\/\//, '')).replace(/\/$/, '');

interface Options {
  httpMethod?: string;
  headers?: Record<string, string>;
  /** The default on iOS is "background". */
  sessionType?: 'background' | 'foreground';
}

/**
 * Takes the place of a failed transfer that iOS would still be retrying. In a race with it, only
 * the cancellation can end the wait.
 */
const neverSettles = new Promise<never>(() => {});

/** Mocks expo-file-system. Each class has a file with its name in the package's ios/ and android/ folders. */
export const fileSystem = expoModule('FileSystem', ({ world, os }: PhoneContext) => {
  const { files } = world.phone;
  const pathExists = (path: string) => existingFolders.includes(path) || files.exists(path);

  class FileSystemPath extends Emitter {
    constructor(public uri: string) {
      super();
    }

    get path() {
      return uriToPath(this.uri);
    }

    validatePath() {}

    delete() {
      if (!pathExists(this.path)) {
        throw new Error(`Unable to delete: '${this.uri}' does not exist`);
      }
      files.remove(this.path);
    }
  }

  class FileSystemDirectory extends FileSystemPath {
    get exists() {
      return pathExists(this.path) && !files.isFile(this.path);
    }

    create({ intermediates = false, idempotent = false }) {
      if (this.exists && !idempotent) {
        throw new Error('Unable to create: it already exists');
      }
      // Without `intermediates`, the parent folder must already exist. Creating
      // "/app/documents/a/b" fails if "/app/documents/a" is missing.
      if (!intermediates && !pathExists(posix.dirname(this.path))) {
        throw new Error('Unable to create: the folder above is missing');
      }
      files.createFolder(this.path);
    }

    /** Lists a subfolder once for each file in it. The app only uses the files of the folder itself. */
    listAsRecords() {
      // The first part of the relative path is the entry's name, and anything after it makes the
      // entry a folder. In "/app/documents", the file "/app/documents/a/b.txt" gives the name "a"
      // with `isDirectory` true, and "/app/documents/c.txt" gives "c.txt" with false.
      const names = files
        .listFiles(this.path)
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
      // A missing file has the size null, which keeps it distinct from an empty file with size 0.
      return this.exists ? files.read(this.path).length : null;
    }

    async base64() {
      return Buffer.from(files.read(this.path)).toString('base64');
    }

    async move(to: FileSystemFile, { overwrite = false } = {}) {
      if (!pathExists(posix.dirname(to.path))) {
        throw new Error('Destination does not exist');
      }
      if (to.exists && !overwrite) {
        throw new Error('Destination already exists');
      }
      files.move(this.path, to.path);
      // The object follows the file to its new place. With the old URI, later reads through this
      // object would look for a file that has moved away.
      this.uri = to.uri;
    }
  }

  class NetworkTask extends Emitter {
    private readonly cancellation = createCancellation();
    /**
     * Fields are initialized in order, so `cancellation` has to be declared above this one.
     */
    readonly cancel = this.cancellation.cancel;

    /**
     * Waits for a transfer as the native side does: the app can cancel it, and iOS retries failed transfers
     * of a background session for seven days instead of reporting an error.
     */
    protected awaitTransfer<Value>(
      promise: Promise<Value>,
      { sessionType }: Options,
    ): Promise<Value> {
      // A missing `sessionType` counts as a background session, so on iOS only an explicit
      // "foreground" lets a failed transfer reject.
      const retriesForever = os === 'ios' && sessionType !== 'foreground';
      return Promise.race([
        retriesForever ? promise.catch(() => neverSettles) : promise,
        this.cancellation.cancelled,
      ]);
    }
  }

  class FileSystemDownloadTask extends NetworkTask {
    async start(url: string, to: FileSystemFile, options: Options = {}) {
      const headers = Object.entries(options.headers ?? {});
      const request = sendHttpRequest(world, { method: 'GET', url, headers });
      // This wait ends when the status is known. The body is awaited separately below, so a
      // transfer can still fail or be cancelled between the two.
      const { status, firstHalf, fullBody } = await this.awaitTransfer(request, options);
      if (status < 200 || status > 299) {
        throw new Error(`Unable to download: HTTP ${status}`);
      }
      // Android writes while it downloads, so an interrupted download leaves a part of the file.
      if (os === 'android') {
        // This runs before the full body is awaited. If that wait fails, the first half stays on
        // the disk. If it succeeds, the next write stores the full body at the same path.
        files.write(to.path, firstHalf);
      }
      files.write(to.path, await this.awaitTransfer(fullBody, options));
      return to.uri;
    }
  }

  class FileSystemUploadTask extends NetworkTask {
    async start(url: string, from: FileSystemFile, options: Options) {
      const method = options.httpMethod ?? 'POST';
      const headers = Object.entries(options.headers ?? {});
      const request = sendHttpRequest(world, { method, url, headers, body: files.read(from.path) });
      const response = await this.awaitTransfer(request, options);
      const body = await this.awaitTransfer(response.fullBody, options);
      // Unlike a download, an upload doesn't throw for an HTTP error. A status such as 500 is
      // returned, and the caller has to check it.
      return { status: response.status, headers: response.headers, body: String(body) };
    }
  }

  return {
    FileSystemFile,
    FileSystemDirectory,
    FileSystemDownloadTask,
    FileSystemUploadTask,
    // The package extends this class when it loads.
    FileSystemWatcher: Emitter,
    documentDirectory: 'file:///app/documents/',
    cacheDirectory: 'file:///app/caches/',
    info: (uri: string) => ({
      exists: pathExists(uriToPath(uri)),
      isDirectory: pathExists(uriToPath(uri)) && !files.isFile(uriToPath(uri)),
    }),
  };
});
