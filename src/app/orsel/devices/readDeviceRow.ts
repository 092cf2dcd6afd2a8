import { isRecord, toBoolean, toNumber, toText } from './coerce';
import type { DeviceRow, DeviceState } from './DeviceRow';

/** How each field is read; the compiler sees to it that none is missing. */
type Readers<Row> = { readonly [Field in keyof Row]-?: (value: unknown) => Row[Field] };

const rowReaders: Readers<DeviceRow> = {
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
  extData: (value) => (isRecord(value) ? readRecord<DeviceState>(value, stateReaders) : undefined),
};

const stateReaders: Readers<DeviceState> = {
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
  attach: (value) => (isRecord(value) ? readRecord(value, accessoryReaders) : undefined),
};

const accessoryReaders: Readers<NonNullable<DeviceState['attach']>> = {
  deviceModel: toText,
  deviceId: toText,
  devId: toText,
  deviceMqttTopic: toText,
};

/** Whatever else the record holds stays as it came: some screens know more of it. */
function readRecord<Row>(source: Readonly<Record<string, unknown>>, readers: Readers<Row>): Row {
  const row = { ...source };
  for (const [field, read] of Object.entries<(value: unknown) => unknown>(readers)) {
    if (field in source) {
      row[field] = read(source[field]);
    }
  }
  // Each known field has been through its reader.
  return row as Row;
}

/** A device as the cloud or the phone's own copy tells it. A field of a wrong type costs that field. */
export function readDeviceRow(source: unknown): DeviceRow {
  if (!isRecord(source)) {
    throw new Error('The device is no record');
  }
  return readRecord(source, rowReaders);
}
