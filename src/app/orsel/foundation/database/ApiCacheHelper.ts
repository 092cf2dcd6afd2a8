import type { ApiCacheModel } from './ApiCacheModel';
import type { CurrentDatabase } from './Table';
import { TableHelper } from './TableHelper';
import type { TableSchema } from './TableSchema';

const schema = {
  name: 'ApiCacheModel',
  primaryKey: 'id',
  fields: {
    id: 'text',
    url: 'text',
    method: 'text',
    paramsData: 'text?',
    headers: 'text?',
    resultType: 'integer',
    createTime: 'date',
    refreshEventData: 'text?',
  },
} as const satisfies TableSchema;

/** Despite its name, stores REST requests that could not be sent yet. `getList` returns the oldest first. */
export class ApiCacheHelper extends TableHelper<typeof schema> {
  static readonly Schema = schema;

  constructor(current: CurrentDatabase) {
    super('ApiCacheHelper', schema, current);
  }

  save(request: ApiCacheModel) {
    return this.attempt('save', () => this.table.insertWithNewId(request), 'model');
  }

  getList() {
    return this.attempt('getList', () => this.table.list());
  }

  delete(id: string) {
    return this.attempt('delete', () => this.table.delete({ id }));
  }
}
