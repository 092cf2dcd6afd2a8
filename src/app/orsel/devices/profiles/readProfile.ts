import { isRecord, toBoolean, toNumber, toText } from '../coerce';
import type { Catalogue, DeviceProfile } from './DeviceProfile';
import type { AuthType, Feature, FeatureItem, FeaturesProfile } from './FeaturesProfile';
import type {
  BannerProfile,
  CardKeyKind,
  Container,
  HomeCard,
  Reading,
  UIProfile,
} from './UIProfile';

type ProfileRecord =
  | DeviceProfile
  | Feature
  | FeatureItem
  | AuthType
  | NonNullable<Feature['ThemeInfo']>
  | HomeCard
  | CardKeyKind
  | Container
  | BannerProfile
  | Reading;

/** The names of the fields of that type. A table with them as keys can't lack one. */
type FieldsOf<Type, Source = ProfileRecord> = Source extends unknown
  ? {
      [Field in keyof Source]-?: [Extract<NonNullable<Source[Field]>, Type>] extends [never]
        ? never
        : Field;
    }[keyof Source]
  : never;

const numbers: Readonly<Record<FieldsOf<number>, true>> = {
  ...{ Version: true, Width: true, Height: true, SplitCount: true, OptType: true },
  ...{ authType: true, greater: true, lessOrEqual: true, serviceType: true },
};
const flags: Readonly<Record<FieldsOf<boolean>, true>> = {
  ...{ DefaultValue: true, ShowShareUserButton: true, OnlyAdminCanShareUser: true },
  ...{ CanDeleteAdminPassword: true, IsDisplayDeviceName: true, IsDisplayOnline: true },
  ...{ IsDisplayNotification: true, Disable: true, ConnectState: true, ConnectControl: true },
  ...{ IonicStrength: true, PM2_5Detection: true, BatteryIcon: true },
};

// The fields that hold neither a text, a number nor a flag
const listsOfRecords = new Set([
  ...['SupportVersions', 'Items', 'AuthTypeList', 'NewLanguage', 'LanguageList'],
  ...['DeviceDetail', 'ContentList', 'QuickFeatures', 'NewQuickFeatures', 'AuthKey'],
  ...['Functions', 'AIFunctions', 'FeaturesStatus', 'Banners', 'DetectionList'],
]);
const listsOfTexts = new Set(['CodeList', 'GuideIcon', 'AuthIcons', 'SoftAPIcons']);
const listsOfNumbers = new Set(['ShowPicOperationRecordType']);
const records = new Set([
  ...['Resources', 'AddGuide', 'advInfo', 'ThemeType', 'gif', 'ThemeInfo'],
  ...['DeviceHomeCard', 'BleManage', 'RemoteGuide', 'AccessoryInfo'],
  ...['StandAloneSceneUIProfile', 'TableSceneUIProfile', 'UltraTableSceneUIProfile'],
  ...['CarSceneUIProfile', 'NewCarSceneUIProfile'],
  ...['OnlineIcon', 'Battery1Icon', 'OutletIcon', 'LockStateIcon', 'AccessorySceneIcon'],
]);
/** These hold a record or a single value. */
const either = new Set(['Icon', 'BatteryIcon', 'Name']);

/** The largest parts of a UI profile. The home draws its cards without them. */
const lazyFields = new Set([
  ...['DeviceDetail', 'BleManage', 'StandAloneSceneUIProfile', 'TableSceneUIProfile'],
  ...['UltraTableSceneUIProfile', 'CarSceneUIProfile', 'NewCarSceneUIProfile'],
]);

type Read = (value: unknown) => unknown;

/** How each field is read, by its name: a home has thousands of fields, but few names. */
const readers = new Map<string, Read>();

/** What the field's readers expect, or undefined. `list`: the list whose record it is in. */
function readerOf(name: string, list?: string): Read {
  // Languages are numbered; whatever else has a code goes by a name.
  if (name === 'Code' && list === 'LanguageList') {
    return toNumber;
  }
  let read = readers.get(name);
  if (!read) {
    read = newReader(name.replace(/^(AuthIcons|SoftAPIcons|Icon)_\w+$/, '$1'));
    readers.set(name, read);
  }
  return read;
}

function newReader(field: string): Read {
  if (listsOfRecords.has(field)) {
    return (value) =>
      asList(value, (one) => (isRecord(one) ? sanitizeRecord(one, field) : undefined));
  }
  if (listsOfTexts.has(field)) {
    return (value) => asList(value, toText);
  }
  if (listsOfNumbers.has(field)) {
    return (value) => asList(value, toNumber);
  }
  if (records.has(field)) {
    return (value) => (isRecord(value) ? sanitizeRecord(value) : undefined);
  }
  const single = field in numbers ? toNumber : field in flags ? toBoolean : toText;
  return either.has(field)
    ? (value) => (isRecord(value) ? sanitizeRecord(value) : single(value))
    : single;
}

const asList = (value: unknown, read: Read) =>
  Array.isArray(value) ? value.map(read).filter((one) => one !== undefined) : undefined;

function sanitizeRecord(record: Readonly<Record<string, unknown>>, list?: string): object {
  const result: Record<string, unknown> = {};
  for (const name of Object.keys(record)) {
    const read = readerOf(name, list);
    if (lazyFields.has(name)) {
      defineLazyField(result, name, () => read(record[name]));
    } else {
      result[name] = read(record[name]);
    }
  }
  return result;
}

function defineLazyField(record: object, name: string, read: () => unknown) {
  const visible = { configurable: true, enumerable: true };
  const get = () => {
    const value = read();
    Object.defineProperty(record, name, { ...visible, value });
    return value;
  };
  Object.defineProperty(record, name, { ...visible, get });
}

function readList(document: unknown): object[] {
  if (!Array.isArray(document)) {
    throw new Error('The profile is no list');
  }
  return document.filter(isRecord).map((record) => sanitizeRecord(record));
}

function readRecord(document: unknown): object {
  if (!isRecord(document)) {
    throw new Error('The profile is no record');
  }
  return sanitizeRecord(document);
}

// People write the profiles by hand, and an error page may stand in the place of one. A document that
// is not of its kind as a whole is refused. A field that is not of its kind is left out, so that its
// readers find it as its type says or not at all.

export const readCatalogue = (document: unknown) => readList(document) as Catalogue;
export const readDeviceProfile = (document: unknown) => readRecord(document) as DeviceProfile;
export const readFeaturesProfile = (document: unknown) => readList(document) as FeaturesProfile;
export const readUIProfile = (document: unknown) => readRecord(document) as UIProfile;
