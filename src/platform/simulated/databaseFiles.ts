import { currentWorld } from './world';

/** The files of all simulated phones, by the place that `placeOf` gives. */
interface DatabaseFiles {
  read(place: string): Promise<Uint8Array | undefined>;
  write(place: string, bytes: Uint8Array): Promise<void>;
  remove(place: string): Promise<void>;
  removeFolder(place: string): Promise<void>;
  listNames(folder: string): Promise<string[]>;
}

/** Where a file of this world's phone lies. */
export const databaseKey = (path: string) => `${currentWorld().id}/${path}`;

const fileNames = (places: readonly IDBValidKey[]) =>
  places.map((place) => String(place).replace(/.*\//, ''));

/** In Node, where there is no page, the files live as long as the process. */
function memoryFiles(): DatabaseFiles {
  const files = new Map<string, Uint8Array>();
  return {
    async read(place) {
      return files.get(place);
    },
    async write(place, bytes) {
      files.set(place, bytes);
    },
    async remove(place) {
      files.delete(place);
    },
    async removeFolder(place) {
      for (const key of files.keys()) {
        if (key.startsWith(`${place}/`)) {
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
  const opening = new Promise<IDBDatabase>((resolve, reject) => {
    const request = indexedDB.open('lumora', 1);
    request.onupgradeneeded = () => request.result.createObjectStore(STORE);
    request.onsuccess = () => {
      // A browser's first write takes long, and is lost if the page goes meanwhile. Let it be this.
      request.result.transaction(STORE, 'readwrite').objectStore(STORE).put(0, 'opened');
      resolve(request.result);
    };
    request.onerror = () => reject(request.error);
  });

  async function runRequest<Result>(
    mode: IDBTransactionMode,
    question: (store: IDBObjectStore) => IDBRequest<Result>,
  ): Promise<Result> {
    const transaction = (await opening).transaction(STORE, mode);
    const request = question(transaction.objectStore(STORE));
    // Said at once, it holds even when the page goes before the answer comes.
    transaction.commit();
    // A large value may still be on its way when the transaction has ended.
    const answer = new Promise<Result>((resolve) => {
      request.onsuccess = () => resolve(request.result);
    });
    await new Promise<void>((resolve, reject) => {
      transaction.oncomplete = () => resolve();
      transaction.onabort = () => reject(transaction.error);
    });
    return answer;
  }

  return {
    read: (place) => runRequest<Uint8Array | undefined>('readonly', (store) => store.get(place)),
    async write(place, bytes) {
      await runRequest('readwrite', (store) => store.put(bytes, place));
    },
    remove: (place) => runRequest('readwrite', (store) => store.delete(place)),
    removeFolder: (place) => runRequest('readwrite', (store) => store.delete(folderRange(place))),
    listNames: async (folder) =>
      fileNames(await runRequest('readonly', (store) => store.getAllKeys(folderRange(folder)))),
  };
}

let files: DatabaseFiles | undefined;

export function databaseFiles(): DatabaseFiles {
  files ??= typeof indexedDB === 'undefined' ? memoryFiles() : browserFiles();
  return files;
}
