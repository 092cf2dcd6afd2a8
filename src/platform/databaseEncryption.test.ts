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
jest.mock('./encryptionKey', () => ({ encryptionKey: async () => ({ hex: 'ab', isNew: true }) }));

// Without the extension, tests get `database.web.ts`.
const phoneDatabase: typeof import('./database') = jest.requireActual('./database.ts');

function mockDatabase({ readError = '', cipher = [{ cipher_version: '4' }] as object[] } = {}) {
  const execAsync = async (sql: string) => {
    if (readError && sql.startsWith('SELECT')) {
      throw new Error(readError);
    }
  };
  const getAllAsync = async (sql: string) => (sql.includes('cipher') ? cipher : [{ n: 1 }]);
  return { execAsync: jest.fn(execAsync), closeAsync: jest.fn(), getAllAsync };
}

const mockOpen = jest.mocked(openDatabaseAsync as () => Promise<unknown>);

test('replaces a database that another phone encrypted, but keeps it after any other error', async () => {
  const foreign = mockDatabase({ readError: 'Error code 26: file is not a database' });
  mockOpen.mockResolvedValueOnce(foreign).mockResolvedValueOnce(mockDatabase());
  const database = await phoneDatabase.openDatabase('realm/1');
  expect(await database.all('SELECT 1')).toEqual([{ n: 1 }]);
  expect([foreign.closeAsync.mock.calls.length, mockDeleted[0]]).toEqual([1, 'realm/1']);

  mockDeleted.length = 0;
  mockOpen.mockResolvedValueOnce(mockDatabase({ readError: 'disk I/O error' }));
  await expect(phoneDatabase.openDatabase('realm/1')).rejects.toThrow('disk I/O error');
  expect(mockDeleted).toEqual([]);
});

test('refuses to write to a database without encryption', async () => {
  const plain = mockDatabase({ cipher: [] });
  mockOpen.mockResolvedValueOnce(plain);
  await expect(phoneDatabase.openDatabase('realm/1')).rejects.toThrow('no database encryption');
  expect([plain.execAsync.mock.calls, plain.closeAsync.mock.calls.length]).toEqual([[], 1]);
});
