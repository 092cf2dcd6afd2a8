import { CardDeviceInfoModel } from './CardDeviceInfoModel';

/** `Object.keys` doesn't include observable properties, because the class defines them as accessors. */
const observableProperties = Object.entries(
  Object.getOwnPropertyDescriptors(CardDeviceInfoModel.prototype),
).flatMap(([name, { set }]) => (set ? [name] : []));

/**
 * JSON of the objects in the cards. Devices of the same model share their profiles, so each is serialized
 * only once. Replace these objects instead of modifying them: otherwise their JSON is outdated.
 */
const jsonCache = new WeakMap<object, string>();

function toComparable(value: unknown): unknown {
  if (typeof value !== 'object' || value === null) {
    return value;
  }
  const json = jsonCache.get(value) ?? JSON.stringify(value);
  jsonCache.set(value, json);
  return json;
}

function areEqual(card: CardDeviceInfoModel, other: CardDeviceInfoModel): boolean {
  return [...observableProperties, ...Object.keys(card)].every((field) => {
    const [value, otherValue] = [Reflect.get(card, field), Reflect.get(other, field)];
    return value === otherValue || toComparable(value) === toComparable(otherValue);
  });
}

/**
 * Returns `list`, but with the previous card object for each device that hasn't changed. These cards don't
 * render again.
 */
export function reuseUnchangedCards(
  list: readonly CardDeviceInfoModel[],
  previous: readonly CardDeviceInfoModel[],
): CardDeviceInfoModel[] {
  const bySerial = new Map(previous.map((card) => [card.sn, card]));
  return list.map((card) => {
    const previousCard = bySerial.get(card.sn);
    return previousCard && areEqual(card, previousCard) ? previousCard : card;
  });
}
