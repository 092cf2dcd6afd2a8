import { currentWorld } from './world';

/** The database files of all simulated phones. `databaseKey` returns the keys. */
interface DatabaseFiles {
  read(key: string): Promise<Uint8Array | undefined>;
  write(key: string, bytes: Uint8Array): Promise<void>;
  remove(key: string): Promise<void>;
  removeFolder(folder: string): Promise<void>;
  listNames(folder: string): Promise<string[]>;
}

export const databaseKey = (path: string) => `${currentWorld().id}/${path}`;

const fileNames = (keys: readonly IDBValidKey[]) =>
  keys.map((key) => String(key).replace(/.*\//, ''));

/** For Node, which has no IndexedDB. */
function memoryFiles(): DatabaseFiles {
  const files = new Map<string, Uint8Array>();
  return {
    async read(key) {
      return files.get(key);
    },
    async write(key, bytes) {
      files.set(key, bytes);
    },
    async remove(key) {
      files.delete(key);
    },
    async removeFolder(folder) {
      for (const key of files.keys()) {
        if (key.startsWith(`${folder}/`)) {
          files.delete(key);
        }
      }
    },
    async listNames(folder) {
      return fileNames([...files.keys()].filter((key) => key.startsWith(`${folder}/`)));
    },
  };
}

const STORE = 'databases';
const folderRange = (folder: string) => IDBKeyRange.bound(`${folder}/`, `${folder}/\uffff`);

function browserFiles(): DatabaseFiles {
  const opened = new Promise<IDBDatabase>((resolve, reject) => {
    const request = indexedDB.open('lumora', 1);
    request.onupgradeneeded = () => request.result.createObjectStore(STORE);
    request.onsuccess = () => {
      // The first write in a browser takes long, and is lost if the page closes meanwhile. So the app writes
      // a dummy value before any data.
      request.result.transaction(STORE, 'readwrite').objectStore(STORE).put(0, 'opened');
      resolve(request.result);
    };
    request.onerror = () => reject(request.error);
  });

  async function runRequest<Result>(
    mode: IDBTransactionMode,
    createRequest: (store: IDBObjectStore) => IDBRequest<Result>,
  ): Promise<Result> {
    const transaction = (await opened).transaction(STORE, mode);
    const request = createRequest(transaction.objectStore(STORE));
    // With an explicit commit, the change is saved even if the page closes before the request succeeds.
    transaction.commit();
    // A large result may arrive after the transaction has completed, so this waits for both.
    const result = new Promise<Result>((resolve) => {
      request.onsuccess = () => resolve(request.result);
    });
    await new Promise<void>((resolve, reject) => {
      transaction.oncomplete = () => resolve();
      transaction.onabort = () => reject(transaction.error);
    });
    return result;
  }

  return {
    read: (key) => runRequest<Uint8Array | undefined>('readonly', (store) => store.get(key)),
    async write(key, bytes) {
      await runRequest('readwrite', (store) => store.put(bytes, key));
    },
    remove: (key) => runRequest('readwrite', (store) => store.delete(key)),
    removeFolder: (folder) => runRequest('readwrite', (store) => store.delete(folderRange(folder))),
    listNames: async (folder) =>
      fileNames(await runRequest('readonly', (store) => store.getAllKeys(folderRange(folder)))),
  };
}

let files: DatabaseFiles | undefined;

export function databaseFiles(): DatabaseFiles {
  files ??= typeof indexedDB === 'undefined' ? memoryFiles() : browserFiles();
  return files;
}
