import type { OperateRecordRow } from '@orsel/cloud/api/responses/generalLock';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { activityIcons } from '@orsel/foundation/constants/activityIcons';
import { records } from '@orsel/foundation/constants/records';
import {
  type JsonObject,
  omitNulls,
  parseJsonObject,
} from '@orsel/foundation/utils/parseJsonObject';
import { tryRead } from '@orsel/foundation/utils/tryRead';
import { strings } from '@orsel/i18n/strings';
import { withReactKeys } from '@orsel/lockfamilies/withReactKeys';
import {
  AuthorisationChange,
  type AuthorisationData,
  type RemoteUnlockData,
  type UnlockData,
} from '../types';
import { describeAuthorisation } from './authorisationRecords';
import {
  type DeviceDynamicRecord,
  type RecordSummary,
  type RecordTextKey,
  RecordType,
} from './DeviceDynamicRecord';
import { managementRecords } from './managementRecords';
import { settingRecords } from './settingRecords';
import { getThemeSettingRecord } from './themeRecords';
import { getBJ6DisplayUnlockType, getDisplayUnlockType, type KeyHolders } from './unlockRecords';

const { GENERAL_DEVICE_DYNAMIC_ICON_TYPE: icon } = activityIcons;

const { BUILDING_KEY_ADDED, BUILDING_KEY_DELETED, BUILDING_KEY_ASSIGNED, BUILDING_KEY_REASSIGNED } =
  AuthorisationChange;

const UNLOCK = 0;
const AUTHORISATION = 18;

const failureReasons: Readonly<Record<number, RecordTextKey | undefined>> = {
  0: 'lockDynamicPage.remoteUnlockFailedPasswordErrorTitle',
  1: 'lockDynamicPage.remoteUnlockFailedLocalUnlockInterruptedTitle',
  2: 'lockDynamicPage.remoteUnlockFailedPasswordError5TimesTitle',
};

/** Describes remote unlock requests that didn't open the door, by the type of the record. */
const unsuccessfulRemoteUnlocks = {
  2: (): RecordSummary => ({
    title: strings('lockDynamicPage.remoteUnlockTimeoutTitle'),
    name: strings('lockDynamicPage.lockTitle'),
    iconType: icon.remoteUnlockTimeout,
  }),
  3({ reason = Number.NaN, optUserName: name = '' }: RemoteUnlockData): RecordSummary {
    const reasonText = failureReasons[reason];
    const title =
      strings('lockDynamicPage.remoteUnlockFailedTitle') + (reasonText ? strings(reasonText) : '');
    return { title, name, iconType: icon.remoteUnlockFailure };
  },
  4: ({ optUserName }: RemoteUnlockData): RecordSummary => ({
    title: strings('lockDynamicPage.cancelRemoteUnlockTitle'),
    name: optUserName || strings('lockDynamicPage.lockTitle'),
    iconType: icon.remoteUnlockCancel,
  }),
};

const describeLocking = (): RecordSummary => ({
  title: strings('lockDynamicPage.lockStatusLockedTitle'),
  name: '',
  iconType: icon.closeDoor,
});

type DescribeRecord = (
  data: never,
  card: CardDeviceInfoModel,
  holders: KeyHolders,
) => RecordSummary | undefined;

/** Functions that describe a record, by its type. The type also determines the format of the data. */
const describers: Readonly<Record<number, DescribeRecord | undefined>> = {
  [UNLOCK]: (data: UnlockData, card, holders) =>
    card.isBJ6Solution
      ? getBJ6DisplayUnlockType(data, card, holders)
      : getDisplayUnlockType(data, card),
  1: describeLocking,
  ...unsuccessfulRemoteUnlocks,
  ...managementRecords,
  ...settingRecords,
  16: getThemeSettingRecord,
  [AUTHORISATION]: (data: AuthorisationData, card) =>
    describeAuthorisation(data.optType, data, card),
  // BJ6 locks report a change of a building key either as `AUTHORISATION` or as one of these types.
  24: (data: AuthorisationData, card) => describeAuthorisation(BUILDING_KEY_ADDED, data, card),
  25: (data: AuthorisationData, card) => describeAuthorisation(BUILDING_KEY_DELETED, data, card),
  26: (data: AuthorisationData, card) => describeAuthorisation(BUILDING_KEY_ASSIGNED, data, card),
  27: (data: AuthorisationData, card) => describeAuthorisation(BUILDING_KEY_REASSIGNED, data, card),
};

const parseData = (data: unknown): JsonObject =>
  omitNulls(typeof data === 'string' ? parseJsonObject(data) : ((data ?? {}) as JsonObject));

/**
 * The camera takes a picture when the door is unlocked (not when it is opened afterwards), and when a
 * building key is changed.
 */
function hasPictures(type: number, data: JsonObject, card: CardDeviceInfoModel): boolean {
  if (type === UNLOCK) {
    return data.keyType !== records.UNLOCK_KEY_TYPE.OPENED_DOOR;
  }
  const isBuildingKey =
    type === AUTHORISATION ? Number(data.optType) >= BUILDING_KEY_ADDED : type >= 24;
  return isBuildingKey && card.getOptRecordShowPicture(type);
}

function toDynamicRecord(
  { data: content, ...row }: OperateRecordRow,
  card: CardDeviceInfoModel,
  holders: KeyHolders,
) {
  const { id, type, time } = row;
  const data = parseData(content);
  const summary = describers[type]?.(data as never, card, holders);
  return (
    summary && {
      // The row contains the URLs of the pictures.
      ...(hasPictures(type, data, card) && row),
      ...summary,
      id,
      recordType: RecordType.OPERATE,
      time: Math.floor(time),
    }
  );
}

export const noKeyHolders: KeyHolders = { users: [], pending: [] };

/** Prepares the rows for display, without damaged ones and those of unknown types. */
export function disposeOperateRecord(
  rows: readonly OperateRecordRow[],
  card: CardDeviceInfoModel,
  holders = noKeyHolders,
): DeviceDynamicRecord[] {
  const dynamicRecords = rows.flatMap(
    (row) =>
      tryRead(`The operation record ${row.id}`, () => toDynamicRecord(row, card, holders)) ?? [],
  );
  return withReactKeys(dynamicRecords);
}
