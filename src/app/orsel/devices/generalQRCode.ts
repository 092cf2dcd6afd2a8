import { formats } from '@orsel/foundation/constants/formats';

const { MAGIC_NUM, VERSION, QR_TYPE } = formats.GENERAL_QR_CODE_FORMAT;

/** The QR code of a device. Fields are missing if the code is too short. */
export interface GeneralQRCode extends Partial<DeviceFields> {
  readonly codeString: string;
  readonly magic: string;
  readonly version: string;
  /** A `QR_TYPE` of GENERAL_QR_CODE_FORMAT: adds a device or resets the admin password. */
  readonly qrType: string;
  /** Identifies the model in the catalogue. Only in codes that add a device. */
  readonly deviceMarkString?: string;
}

type DeviceFields = Readonly<Record<(typeof deviceFields)[number], string>>;

const markFields = [
  'manufacturerId',
  'deviceClassId',
  'deviceSubclassId',
  'deviceModelId',
] as const;
const deviceFields = [
  ...markFields,
  'hardwareVersion',
  'firmwareVersion',
  'customDataString', // a lock's binding code, or data for resetting its admin password
] as const;

/** Returns null if the text isn't the QR code of a device. */
export function parseGeneralQRCode(codeString: string): GeneralQRCode | null {
  const [magic = '', version = '', ...rest] = codeString.split('$');
  if (magic !== MAGIC_NUM) {
    return null;
  }
  if (version === VERSION.VERSION_1) {
    const qrType = QR_TYPE.ADD_DEVICE;
    return { codeString, magic, version, qrType, ...parseDevice(rest) };
  }
  const [qrType, ...fields] = rest;
  if (version !== VERSION.VERSION_2) {
    return null;
  }
  if (qrType === QR_TYPE.ADD_DEVICE) {
    return { codeString, magic, version, qrType, ...parseDevice(fields) };
  }
  if (qrType === QR_TYPE.RESET_ADMIN_PWD) {
    return { codeString, magic, version, qrType, customDataString: fields[0] };
  }
  return null;
}

function parseDevice(values: readonly string[]) {
  const device: Partial<Record<keyof DeviceFields, string>> = Object.fromEntries(
    deviceFields.map((field, index) => [field, values[index]]),
  );
  return { ...device, deviceMarkString: markFields.map((field) => device[field]).join('') };
}
