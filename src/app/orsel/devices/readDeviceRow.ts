import { flagFrom, isRecord, numberFrom, textFrom } from './coerce';
import type { DeviceRow, DeviceState } from './DeviceRow';

/** How each field is read; the compiler sees to it that none is missing. */
type Readers<Row> = { readonly [Field in keyof Row]-?: (value: unknown) => Row[Field] };

const ofRow: Readers<DeviceRow> = {
  categoryLvL1Name: textFrom,
  categoryLvL2Name: textFrom,
  sn: textFrom,
  devId: textFrom,
  deviceId: textFrom,
  deviceModel: textFrom,
  architectureType: textFrom,
  nickname: textFrom,
  master: flagFrom,
  connectType: numberFrom,
  featuresProfileUrl: textFrom,
  uiProfileUrl: textFrom,
  deviceProfileUrl: textFrom,
  profileUTime: numberFrom,
  bindTime: numberFrom,
  extData: (value) => (isRecord(value) ? readRecord<DeviceState>(value, ofState) : undefined),
};

const ofState: Readers<DeviceState> = {
  status: numberFrom,
  online: (value) => (typeof value === 'boolean' ? value : numberFrom(value)),
  onlineV2: numberFrom,
  showType: numberFrom,
  batteryValue: numberFrom,
  battery1Value: numberFrom,
  powerMode: numberFrom,
  door: numberFrom,
  firmwareVersion: textFrom,
  fwReadyVersion: textFrom,
  activeTime: numberFrom,
  firstBindTime: numberFrom,
  deviceModel: textFrom,
  macAddr: textFrom,
  barCode: textFrom,
  attach: (value) => (isRecord(value) ? readRecord(value, ofAccessory) : undefined),
};

const ofAccessory: Readers<NonNullable<DeviceState['attach']>> = {
  deviceModel: textFrom,
  deviceId: textFrom,
  devId: textFrom,
  deviceMqttTopic: textFrom,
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
  return readRecord(source, ofRow);
}
