import { openDatabaseAsync } from 'expo-sqlite';

const mockDeleted: string[] = [];
jest.mock('expo-sqlite', () => ({ openDatabaseAsync: jest.fn() }));
jest.mock('expo-file-system', () => ({
  Paths: { document: { uri: 'file:///documents' } },
  File: jest.fn((_folder: unknown, path: string) => ({
    exists: true,
    delete: () => mockDeleted.push(path),
  })),
}));
jest.mock('./storageKey', () => ({ storageKey: async () => ({ hex: 'ab', isNew: true }) }));

const phone: typeof import('./database') = jest.requireActual('./database.ts');

/** The phone's database file, which may refuse to be read with this failure. */
function databaseFile({ message = '', cipher = [{ cipher_version: '4' }] as object[] } = {}) {
  const execAsync = async (sql: string) => {
    if (message && sql.startsWith('SELECT')) {
      throw new Error(message);
    }
  };
  const getAllAsync = async (sql: string) => (sql.includes('cipher') ? cipher : [{ n: 1 }]);
  return { execAsync: jest.fn(execAsync), closeAsync: jest.fn(), getAllAsync };
}

const open = jest.mocked(openDatabaseAsync as () => Promise<unknown>);

test('a database that came from another phone is begun anew, any other failure is told', async () => {
  const foreign = databaseFile({ message: 'Error code 26: file is not a database' });
  open.mockResolvedValueOnce(foreign).mockResolvedValueOnce(databaseFile());
  const database = await phone.openDatabase('realm/1');
  expect(await database.all('SELECT 1')).toEqual([{ n: 1 }]);
  expect([foreign.closeAsync.mock.calls.length, mockDeleted[0]]).toEqual([1, 'realm/1']);

  mockDeleted.length = 0;
  open.mockResolvedValueOnce(databaseFile({ message: 'disk I/O error' }));
  await expect(phone.openDatabase('realm/1')).rejects.toThrow('disk I/O error');
  expect(mockDeleted).toEqual([]);
});

test('a build that would write in the clear writes nothing', async () => {
  const plain = databaseFile({ cipher: [] });
  open.mockResolvedValueOnce(plain);
  await expect(phone.openDatabase('realm/1')).rejects.toThrow('no cipher');
  expect([plain.execAsync.mock.calls, plain.closeAsync.mock.calls.length]).toEqual([[], 1]);
});
