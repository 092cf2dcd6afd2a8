import type { CurrentDatabase } from './Table';
import { TableHelper } from './TableHelper';
import type { DraftOf, RowOf, TableSchema } from './TableSchema';

const schema = {
  // Unlike the other tables, this one is named after its helper. The name is stored, so it can't change.
  name: 'CardDeviceInfoHelper',
  fields: {
    devId: 'text?',
    categoryLvL1Name: 'text?',
    categoryLvL2Name: 'text?',
    deviceId: 'text?',
    sn: 'text?',
    deviceModel: 'text?',
    architectureType: 'text?',
    name: 'text?',
    master: 'boolean?',
    connectType: 'integer?',
    featuresProfileUrl: 'text?',
    uiProfileUrl: 'text?',
    profileUTime: 'integer?',
    extDataString: 'text?',
    deviceProfileUrl: 'text?',
  },
} as const satisfies TableSchema;

export type StoredCard = RowOf<typeof schema>;
export type CardToStore = DraftOf<typeof schema>;

/** Device cards of the home screen, shown until the cloud responds. */
export class CardDeviceInfoHelper extends TableHelper<typeof schema> {
  static readonly Schema = schema;

  constructor(current: CurrentDatabase) {
    super('CardDeviceInfoHelper', schema, current);
  }

  /**
   * Converts a card to the stored format, for the setting `FIRST_CARDS`. Settings can be read before the
   * database is open.
   */
  toRow(card: CardToStore): StoredCard {
    return this.table.toRow(card);
  }

  save(card: CardToStore) {
    return this.attempt('save', () => this.table.insert([card]), 'deviceModel');
  }

  saveAll(cards: readonly CardToStore[]) {
    return this.attempt('save', () => this.table.insert(cards), 'deviceModels');
  }

  /** Runs in one transaction, so that no reader sees an empty table or a mix of both lists. */
  replaceAll(cards: readonly CardToStore[]) {
    return this.attempt('replaceAll', () => this.table.replaceAll(cards), 'deviceModels');
  }

  delete(sn: string) {
    return this.attempt('delete', () => this.table.delete({ sn }));
  }

  deleteAll() {
    return this.attempt('deleteAll', () => this.table.delete());
  }

  getList() {
    return this.attempt('getList', () => this.table.list());
  }

  getDeviceInfoBySn(sn: string) {
    return this.attempt('getDeviceInfoBySn', () => this.table.list({ sn }));
  }
}
