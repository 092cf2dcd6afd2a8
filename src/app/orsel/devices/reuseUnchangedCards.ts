import type { CardDeviceInfoModel } from './CardDeviceInfoModel';

/** What screens change or learn while they are open. A new card has only what the cloud tells. */
const changeable = [
  'name',
  'currentVersion',
  'extDataString',
  'appUserRole',
  'lockUserInfo',
  'unlockLimited',
  'deviceVersions',
  'updateInfo',
  'networkState',
] as const satisfies readonly (keyof CardDeviceInfoModel)[];

/** Of the profiles. The devices of a model share the record, so one text does for all of them. */
const texts = new WeakMap<object, string>();

function toComparable(value: unknown): unknown {
  if (typeof value !== 'object' || value === null) {
    return value;
  }
  const text = texts.get(value) ?? JSON.stringify(value);
  texts.set(value, text);
  return text;
}

function areAlike(one: CardDeviceInfoModel, other: CardDeviceInfoModel): boolean {
  return [...changeable, ...Object.keys(one)].every((field) => {
    const [value, before] = [Reflect.get(one, field), Reflect.get(other, field)];
    return value === before || toComparable(value) === toComparable(before);
  });
}

/**
 * The list, with the known card of each device of which nothing has changed: who draws a list then
 * draws only the cards that are new to it.
 */
export function reuseUnchangedCards(
  list: readonly CardDeviceInfoModel[],
  known: readonly CardDeviceInfoModel[],
): CardDeviceInfoModel[] {
  const bySerial = new Map(known.map((card) => [card.sn, card]));
  return list.map((card) => {
    const former = bySerial.get(card.sn);
    return former && areAlike(card, former) ? former : card;
  });
}
