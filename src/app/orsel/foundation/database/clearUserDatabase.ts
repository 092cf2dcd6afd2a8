import { deleteDatabase } from '@platform/database';
import { ApiCacheHelper } from './ApiCacheHelper';
import { openUserDatabase } from './openUserDatabase';
import type { TableSchema } from './TableSchema';

const UNSENT_REQUESTS_TABLE = ApiCacheHelper.Schema.name;

/**
 * Deletes all data of a closed user database, except for unsent requests, which exist nowhere else. Without
 * unsent requests, deletes the whole file.
 */
export async function clearUserDatabase(
  path: string,
  schemas: readonly TableSchema[],
  version: number,
): Promise<void> {
  const database = await openUserDatabase(path, schemas, version);
  const requests = await database.all(`SELECT 1 FROM "${UNSENT_REQUESTS_TABLE}" LIMIT 1`);
  if (requests.length > 0) {
    for (const { name } of schemas.filter((schema) => schema.name !== UNSENT_REQUESTS_TABLE)) {
      await database.run(`DELETE FROM "${name}"`);
    }
  }
  await database.close();
  if (requests.length === 0) {
    await deleteDatabase(path);
  }
}
