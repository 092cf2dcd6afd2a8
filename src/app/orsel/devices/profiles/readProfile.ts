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

/**
 * Names of all profile fields with this type. The compiler reports names that are missing in `numbers` or
 * `flags`.
 */
type FieldsOf<Type, Source = ProfileRecord> = Source extends unknown
  ? {
      [Field in keyof Source]-?: [Extract<NonNullable<Source[Field]>, Type>] extends [never]
        ? never
        : Field;
    }[keyof Source]
  : never;

const numbers: Readonly<Record<FieldsOf<number>, true>> = {
  Version: true,
  Width: true,
  Height: true,
  SplitCount: true,
  OptType: true,
  authType: true,
  greater: true,
  lessOrEqual: true,
  serviceType: true,
};
const flags: Readonly<Record<FieldsOf<boolean>, true>> = {
  DefaultValue: true,
  ShowShareUserButton: true,
  OnlyAdminCanShareUser: true,
  CanDeleteAdminPassword: true,
  IsDisplayDeviceName: true,
  IsDisplayOnline: true,
  IsDisplayNotification: true,
  Disable: true,
  ConnectState: true,
  ConnectControl: true,
  IonicStrength: true,
  PM2_5Detection: true,
  BatteryIcon: true,
};

// Fields that aren't strings, numbers or booleans. The nested arrays stop the formatter from using a line for
// each name.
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
const recordsOrValues = new Set(['Icon', 'BatteryIcon', 'Name']);

/** Large fields that the home screen doesn't need. They are parsed on first access. */
const lazyFields = new Set([
  ...['DeviceDetail', 'BleManage', 'StandAloneSceneUIProfile', 'TableSceneUIProfile'],
  ...['UltraTableSceneUIProfile', 'CarSceneUIProfile', 'NewCarSceneUIProfile'],
]);

type Parse = (value: unknown) => unknown;

/** Cache of parsers by field name: a device list has thousands of fields, but few different names. */
const parsers = new Map<string, Parse>();

/** Parsers return undefined for invalid values. `list`: name of the list that contains the record, if any. */
function getParser(name: string, list?: string): Parse {
  // Language codes are numbers. All other codes are strings.
  if (name === 'Code' && list === 'LanguageList') {
    return toNumber;
  }
  let parse = parsers.get(name);
  if (!parse) {
    // A translation such as `Icon_en` has the type of its field. All other translated fields are texts.
    parse = createParser(name.replace(/^(AuthIcons|SoftAPIcons|Icon)_\w+$/, '$1'));
    parsers.set(name, parse);
  }
  return parse;
}

function createParser(field: string): Parse {
  if (listsOfRecords.has(field)) {
    return (value) =>
      asList(value, (item) => (isRecord(item) ? parseRecord(item, field) : undefined));
  }
  if (listsOfTexts.has(field)) {
    return (value) => asList(value, toText);
  }
  if (listsOfNumbers.has(field)) {
    return (value) => asList(value, toNumber);
  }
  if (records.has(field)) {
    return (value) => (isRecord(value) ? parseRecord(value) : undefined);
  }
  const parseValue = field in numbers ? toNumber : field in flags ? toBoolean : toText;
  return recordsOrValues.has(field)
    ? (value) => (isRecord(value) ? parseRecord(value) : parseValue(value))
    : parseValue;
}

const asList = (value: unknown, parse: Parse) =>
  Array.isArray(value) ? value.map(parse).filter((item) => item !== undefined) : undefined;

function parseRecord(record: Readonly<Record<string, unknown>>, list?: string): object {
  const result: Record<string, unknown> = {};
  for (const name of Object.keys(record)) {
    const parse = getParser(name, list);
    if (lazyFields.has(name)) {
      defineLazyField(result, name, () => parse(record[name]));
    } else {
      result[name] = parse(record[name]);
    }
  }
  return result;
}

function defineLazyField(record: object, name: string, parse: () => unknown) {
  const attributes = { configurable: true, enumerable: true };
  const get = () => {
    const value = parse();
    Object.defineProperty(record, name, { ...attributes, value });
    return value;
  };
  Object.defineProperty(record, name, { ...attributes, get });
}

function readList(document: unknown): object[] {
  if (!Array.isArray(document)) {
    throw new Error("The profile isn't an array");
  }
  return document.filter(isRecord).map((record) => parseRecord(record));
}

function readRecord(document: unknown): object {
  if (!isRecord(document)) {
    throw new Error("The profile isn't an object");
  }
  return parseRecord(document);
}

// Profiles are written by hand, and the server may send an error page instead. These functions throw if the
// whole document has the wrong type. They omit single fields of the wrong type.

export const readCatalogue = (document: unknown) => readList(document) as Catalogue;
export const readDeviceProfile = (document: unknown) => readRecord(document) as DeviceProfile;
export const readFeaturesProfile = (document: unknown) => readList(document) as FeaturesProfile;
export const readUIProfile = (document: unknown) => readRecord(document) as UIProfile;
