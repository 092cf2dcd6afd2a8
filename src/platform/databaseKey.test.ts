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

/** The phone's database file, which refuses to be read with this failure. */
function refusing(message?: string) {
  const execAsync = async (sql: string) => {
    if (message && sql.startsWith('SELECT')) {
      throw new Error(message);
    }
  };
  return { execAsync, closeAsync: jest.fn(), getAllAsync: async () => [{ n: 1 }] };
}

test('a database that came from another phone is begun anew, any other failure is told', async () => {
  const open = jest.mocked(openDatabaseAsync as () => Promise<unknown>);
  const foreign = refusing('Error code 26: file is not a database');
  open.mockResolvedValueOnce(foreign).mockResolvedValueOnce(refusing());
  const database = await phone.openDatabase('realm/1');
  expect(await database.all('SELECT 1')).toEqual([{ n: 1 }]);
  expect([foreign.closeAsync.mock.calls.length, mockDeleted[0]]).toEqual([1, 'realm/1']);

  mockDeleted.length = 0;
  open.mockResolvedValueOnce(refusing('disk I/O error'));
  await expect(phone.openDatabase('realm/1')).rejects.toThrow('disk I/O error');
  expect(mockDeleted).toEqual([]);
});
