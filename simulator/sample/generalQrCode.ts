import { formats } from '@orsel/foundation/constants/formats';
import { catalogue } from './documents';

const { MAGIC_NUM, VERSION } = formats.GENERAL_QR_CODE_FORMAT;

/** Text of the QR code that adds a device of this model to the app. */
export function buildGeneralQrText(model: string | undefined, customData: string): string {
  const entry = catalogue.find(({ DeviceModel }) => DeviceModel === model);
  // '1.0' and '1.2.0' are the versions of the hardware and the firmware.
  return [
    ...[MAGIC_NUM, VERSION.VERSION_1, entry?.manufacturerId, entry?.deviceClassId],
    ...[entry?.deviceSubclassId, entry?.deviceModelId, '1.0', '1.2.0', customData],
  ].join('$');
}
