import { simulatedWorld } from '@simulator/testing';
import { openDatabase } from '../database';
import { storage } from '../storage';

const app = simulatedWorld();

test('clears the storage and the databases after a reset of the world', async () => {
  await storage.set('consent', 'given');
  const database = await openDatabase('/app/documents/user.db');
  await database.run('CREATE TABLE locks (name TEXT)', []);
  await database.close();
  await app.restartApp();
  expect(await storage.allKeys()).toEqual(['consent']);

  // Resets the world: after `end`, `restartApp` creates a new world with the same ID.
  app.world.end();
  await app.restartApp();

  expect(await storage.allKeys()).toEqual([]);
  const fresh = await openDatabase('/app/documents/user.db');
  expect(await fresh.all('SELECT name FROM sqlite_master', [])).toEqual([]);
  await fresh.close();
});
