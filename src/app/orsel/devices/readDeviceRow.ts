import { isRecord, toBoolean, toNumber, toText } from './coerce';
import type { DeviceRow, DeviceState } from './DeviceRow';

type Parsers<Row> = { readonly [Field in keyof Row]-?: (value: unknown) => Row[Field] };

const rowParsers: Parsers<DeviceRow> = {
  categoryLvL1Name: toText,
  categoryLvL2Name: toText,
  sn: toText,
  devId: toText,
  deviceId: toText,
  deviceModel: toText,
  architectureType: toText,
  nickname: toText,
  master: toBoolean,
  connectType: toNumber,
  featuresProfileUrl: toText,
  uiProfileUrl: toText,
  deviceProfileUrl: toText,
  profileUTime: toNumber,
  bindTime: toNumber,
  extData: (value) => (isRecord(value) ? parseRecord<DeviceState>(value, stateParsers) : undefined),
};

const stateParsers: Parsers<DeviceState> = {
  status: toNumber,
  online: (value) => (typeof value === 'boolean' ? value : toNumber(value)),
  onlineV2: toNumber,
  showType: toNumber,
  batteryValue: toNumber,
  battery1Value: toNumber,
  powerMode: toNumber,
  door: toNumber,
  firmwareVersion: toText,
  fwReadyVersion: toText,
  activeTime: toNumber,
  firstBindTime: toNumber,
  deviceModel: toText,
  macAddr: toText,
  barCode: toText,
  attach: (value) => (isRecord(value) ? parseRecord(value, accessoryParsers) : undefined),
};

const accessoryParsers: Parsers<NonNullable<DeviceState['attach']>> = {
  deviceModel: toText,
  deviceId: toText,
  devId: toText,
  deviceMqttTopic: toText,
};

/** Keeps fields that have no parser, because the screen of a lock uses some of them. */
function parseRecord<Row>(source: Readonly<Record<string, unknown>>, parsers: Parsers<Row>): Row {
  const row = { ...source };
  for (const [field, parse] of Object.entries<(value: unknown) => unknown>(parsers)) {
    if (field in source) {
      row[field] = parse(source[field]);
    }
  }
  return row as Row;
}

/** Parses a device from the cloud or from the phone's storage. Fields of the wrong type become undefined. */
export function readDeviceRow(source: unknown): DeviceRow {
  if (!isRecord(source)) {
    throw new Error("The device isn't an object");
  }
  return parseRecord(source, rowParsers);
}
