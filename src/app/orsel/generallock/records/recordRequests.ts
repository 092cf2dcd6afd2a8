import { GENERAL_LOCK_API } from '@orsel/cloud/api/GENERAL_LOCK_API';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { currentUserSettings } from '@orsel/foundation/storage/currentUserSettings';
import type { UserSettingDao } from '@orsel/foundation/storage/UserSettingDao';
import { disposeWarningRecord } from './alarmRecords';
import { disposeCaptureRecord } from './captureRecords';
import type { DeviceDynamicRecord } from './DeviceDynamicRecord';
import type { KeyHolderCache } from './KeyHolderCache';
import { disposeOperateRecord, noKeyHolders } from './operateRecords';

type Card = CardDeviceInfoModel;

/** `pageIndex` starts at 1. */
export interface PageQuery {
  readonly pageIndex: number;
  readonly pageSize: number;
}

/** `date`: any time of a day, in seconds, to load only the records of that day. */
export async function getOperateRecord(
  card: Card,
  page: PageQuery,
  holders: KeyHolderCache,
  date?: number,
): Promise<DeviceDynamicRecord[]> {
  if (card.isBJ6Solution && page.pageIndex === 1) {
    await holders.reload(card);
  }
  if (date === undefined) {
    return fetchOperateRecords(card, page, holders);
  }
  const query = { deviceId: card.deviceId, ...page, date };
  const { data } = await GENERAL_LOCK_API.GENERAL_LOCK_GET_OPERATE_RECORD_BY_DATE(query);
  return disposeOperateRecord(data ?? [], card, holders.get(card) ?? noKeyHolders);
}

async function fetchOperateRecords(
  card: Card,
  page: PageQuery,
  holders: KeyHolderCache,
  signal?: AbortSignal,
) {
  const query = { deviceId: card.deviceId, ...page };
  const { data } = await GENERAL_LOCK_API.GENERAL_LOCK_GET_OPERATE_RECORD(query, undefined, signal);
  return disposeOperateRecord(data ?? [], card, holders.get(card) ?? noKeyHolders);
}

export async function getCaptureRecord({ deviceId }: Card, page: PageQuery, signal?: AbortSignal) {
  const query = { deviceId, ...page };
  const { data } = await GENERAL_LOCK_API.GENERAL_LOCK_GET_CAPTURE_RECORD(query, undefined, signal);
  return disposeCaptureRecord(data ?? []);
}

async function fetchAlarmRecords(
  card: Card,
  page: PageQuery,
  signal?: AbortSignal,
): Promise<DeviceDynamicRecord[]> {
  const query = { deviceId: card.deviceId, ...page };
  const { data } = await GENERAL_LOCK_API.GENERAL_LOCK_GET_WARNING_RECORD(query, undefined, signal);
  return disposeWarningRecord(data ?? [], card);
}

/** Loading the first page marks all alarms as seen. */
export async function getWarningRecord(
  card: Card,
  page: PageQuery,
): Promise<DeviceDynamicRecord[]> {
  const requesterSettings = currentUserSettings();
  const rows = await fetchAlarmRecords(card, page);
  const [newest] = rows;
  if (page.pageIndex === 1 && newest) {
    requesterSettings.setD1LockWarnMsgTime(card.deviceId, newest.time);
  }
  return rows;
}

/** Despite its name, `getD1LockWarnMsgTime` is also for General locks. */
const hasUnseenAlarms = async (
  settings: UserSettingDao,
  { deviceId }: Card,
  newest: DeviceDynamicRecord | undefined,
) => !!newest && newest.time > (await settings.getD1LockWarnMsgTime(deviceId));

export interface NewWarnings {
  readonly warningRecord?: readonly DeviceDynamicRecord[];
  /** True if there are alarms that the user hasn't seen. */
  readonly showMask: boolean;
}

/** Like `getWarningRecord`, but doesn't mark the alarms as seen. */
export async function hasNewWarningRecord(card: Card, page: PageQuery): Promise<NewWarnings> {
  const requesterSettings = currentUserSettings();
  const warningRecord = await fetchAlarmRecords(card, page);
  const [newest] = warningRecord;
  return newest
    ? { warningRecord, showMask: await hasUnseenAlarms(requesterSettings, card, newest) }
    : { showMask: false };
}

export interface LastGeneralRecords {
  /** Only the newest records, but of all types. */
  readonly allRecord: readonly DeviceDynamicRecord[];
  /** True if there are alarms that the user hasn't seen. */
  readonly showMark: boolean;
  /** True if the names of the key holders couldn't be loaded. */
  readonly hasMissingNames: boolean;
}

const NEWEST_PAGE = { pageIndex: 1, pageSize: 3 };

/** Returns the three newest records, whatever their type. */
export async function getLastRecord(
  card: Card,
  holders: KeyHolderCache,
  signal?: AbortSignal,
): Promise<LastGeneralRecords> {
  const requesterSettings = currentUserSettings();
  if (card.isBJ6Solution && !holders.get(card)) {
    await holders.reload(card);
  }
  const [operations, captures, alarms] = await Promise.all([
    fetchOperateRecords(card, NEWEST_PAGE, holders, signal),
    getCaptureRecord(card, NEWEST_PAGE, signal),
    fetchAlarmRecords(card, NEWEST_PAGE, signal),
  ]);
  const newestFirst = [...operations, ...captures, ...alarms].sort((a, b) => b.time - a.time);
  return {
    allRecord: newestFirst.slice(0, NEWEST_PAGE.pageSize),
    showMark: await hasUnseenAlarms(requesterSettings, card, alarms[0]),
    hasMissingNames: card.isBJ6Solution && !holders.get(card),
  };
}
