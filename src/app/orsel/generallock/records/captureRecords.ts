import type { CaptureRecordRow } from '@orsel/cloud/api/responses/generalLock';
import { activityIcons } from '@orsel/foundation/constants/activityIcons';
import { strings } from '@orsel/i18n/strings';
import { withReactKeys } from '@orsel/lockfamilies/withReactKeys';
import { type DeviceDynamicRecord, type RecordTextKey, RecordType } from './DeviceDynamicRecord';

const { GENERAL_DEVICE_DYNAMIC_ICON_TYPE: icon } = activityIcons;

/** Reasons why the lock took a picture, by the type of the record. */
const reasons: Readonly<
  Record<number, readonly [textKey: RecordTextKey, icon: number] | undefined>
> = {
  0: ['lockDynamicPage.snapRecordSomeoneRingTitle', icon.ringDoorbell],
  1: ['lockDynamicPage.snapRecordTempPasswordUnlockTitle', icon.otpUnlock],
  2: ['lockDynamicPage.doorLockFamilyCallTitle', icon.ringDoorbell],
};

/** Prepares the rows for display, without those of unknown types. */
export function disposeCaptureRecord(rows: readonly CaptureRecordRow[]): DeviceDynamicRecord[] {
  return withReactKeys(
    rows.flatMap((row) => {
      const [textKey, iconType] = reasons[row.type] ?? [];
      return textKey
        ? {
            ...row,
            title: '',
            name: strings(textKey),
            iconType,
            recordType: RecordType.CAPTURE,
            time: Math.floor(row.time),
          }
        : [];
    }),
  );
}
