import type { Catalogue, DeviceProfile } from './DeviceProfile';
import type { FeaturesProfile } from './FeaturesProfile';
import type { UIProfile } from './UIProfile';

// The fields that hold neither a text, a number nor a flag
const listsOfRecords = new Set([
  ...['SupportVersions', 'Items', 'AuthTypeList', 'NewLanguage', 'LanguageList'],
  ...['DeviceDetail', 'ContentList', 'QuickFeatures', 'NewQuickFeatures', 'AuthKey'],
  ...['Functions', 'AIFunctions', 'FeaturesStatus', 'Banners', 'DetectionList'],
]);
const listsOfValues = new Set([
  ...['CodeList', 'ShowPicOperationRecordType', 'GuideIcon', 'AuthIcons', 'SoftAPIcons'],
]);
const records = new Set([
  ...['Resources', 'AddGuide', 'advInfo', 'ThemeType', 'gif', 'ThemeInfo'],
  ...['DeviceHomeCard', 'BleManage', 'RemoteGuide', 'AccessoryInfo', 'Name'],
  ...['StandAloneSceneUIProfile', 'TableSceneUIProfile', 'UltraTableSceneUIProfile'],
  ...['CarSceneUIProfile', 'NewCarSceneUIProfile'],
  ...['OnlineIcon', 'Battery1Icon', 'OutletIcon', 'LockStateIcon', 'AccessorySceneIcon'],
]);
/** These hold a record or a single value. */
const either = new Set(['Icon', 'BatteryIcon']);

const isRecord = (value: unknown): value is object =>
  typeof value === 'object' && value !== null && !Array.isArray(value);
const isValue = (value: unknown) => typeof value !== 'object';

/** What the field's readers expect, or undefined. */
function sound(name: string, value: unknown): unknown {
  const field = name.replace(/^(AuthIcons|SoftAPIcons|Icon)_\w+$/, '$1');
  if (listsOfRecords.has(field)) {
    return Array.isArray(value) ? value.filter(isRecord).map(soundRecord) : undefined;
  }
  if (listsOfValues.has(field)) {
    return Array.isArray(value) ? value.filter(isValue) : undefined;
  }
  if (isRecord(value)) {
    return records.has(field) || either.has(field) ? soundRecord(value) : undefined;
  }
  if (!isValue(value) || records.has(field)) {
    return undefined;
  }
  // A version such as 1.2 is easily written as a number.
  return /M(in|ax)(App)?Version$/.test(field) ? String(value) : value;
}

const soundRecord = (record: object): object =>
  Object.fromEntries(Object.entries(record).map(([name, value]) => [name, sound(name, value)]));

function readList(document: unknown): object[] {
  if (!Array.isArray(document)) {
    throw new Error('The profile is no list');
  }
  return document.filter(isRecord).map(soundRecord);
}

function readRecord(document: unknown): object {
  if (!isRecord(document)) {
    throw new Error('The profile is no record');
  }
  return soundRecord(document);
}

// People write the profiles by hand, and an error page may stand in the place of one. A document that
// is not of its kind as a whole is refused. A field that is not of its kind is left out, so that its
// readers find it as its type says or not at all.

export const readCatalogue = (document: unknown) => readList(document) as Catalogue;
export const readDeviceProfile = (document: unknown) => readRecord(document) as DeviceProfile;
export const readFeaturesProfile = (document: unknown) => readList(document) as FeaturesProfile;
export const readUIProfile = (document: unknown) => readRecord(document) as UIProfile;
