import { openDatabase } from './database';
import { setWorld } from './simulated/world';

const readNames = async (path: string) => {
  const database = await openDatabase(path);
  const rows = await database.all<{ name: string }>('SELECT name FROM people ORDER BY rowid');
  await database.close();
  return rows.map(({ name }) => name);
};

test('rolls back a failed transaction and runs other statements after it', async () => {
  setWorld({ id: 'transactions', simulator: '' });
  const database = await openDatabase('people');
  await database.run('CREATE TABLE people (name TEXT)');
  const insert = 'INSERT INTO people VALUES (?)';

  const failing = database.transaction(async (connection) => {
    await connection.run(insert, ['Ann']);
    await new Promise(setImmediate);
    throw new Error('changed my mind');
  });
  const concurrent = database.run(insert, ["Bea'); DROP TABLE people; --"]);
  await expect(failing).rejects.toThrow('changed my mind');
  await concurrent;
  await database.transaction((connection) => connection.run(insert, ['Cat']));
  await database.close();

  await expect(database.run(insert, ['Dot'])).rejects.toBeDefined();
  expect(await readNames('people')).toEqual(["Bea'); DROP TABLE people; --", 'Cat']);
});
