import type { CurrentDatabase } from './Table';
import { TableHelper } from './TableHelper';
import type { DraftOf, RowOf, TableSchema } from './TableSchema';

const schema = {
  // Named after its accessor ever since the first version.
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
/** A card may carry more; the table keeps its own fields. */
export type CardToStore = DraftOf<typeof schema>;

/** The home screen's device cards, shown until the cloud has answered. */
export class CardDeviceInfoHelper extends TableHelper<typeof schema> {
  static readonly Schema = schema;

  constructor(current: CurrentDatabase) {
    super('CardDeviceInfoHelper', schema, current);
  }

  /** The card as it will be read again, for whoever keeps it elsewhere too. */
  toRow(card: CardToStore): StoredCard {
    return this.table.toRow(card);
  }

  save(card: CardToStore) {
    return this.attempt('save', () => this.table.insert([card]), 'deviceModel');
  }

  saveAll(cards: readonly CardToStore[]) {
    return this.attempt('save', () => this.table.insert(cards), 'deviceModels');
  }

  /** In one step, so that nobody ever sees the table empty or with two lists in it. */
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
