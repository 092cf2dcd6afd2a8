import { GENERAL_LOCK_API } from '@orsel/cloud/api/GENERAL_LOCK_API';
import type { GeneralLockStatus, ParamsConfig } from '@orsel/cloud/api/responses/generalLock';
import type { LockUserRow } from '@orsel/cloud/api/responses/locks';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { Log_W } from '@orsel/foundation/log/Log';
import { globalSettingDao } from '@orsel/foundation/storage/globalSettingDao';
import {
  type JsonObject,
  omitNulls,
  parseJsonObject,
} from '@orsel/foundation/utils/parseJsonObject';
import { tryParse } from '@orsel/foundation/utils/tryParse';
import { strings } from '@orsel/i18n/strings';
import { device } from '@platform/device';
import { lockAsleepFailure } from './shared/expectedFailures';
import { fetchLockParams, isLockSideCurrent, lockOnlineState, paramsOf } from './shared/lockParams';
import type { FeatureData, FeatureName, LockParams, ShownFeature } from './types';

const { OPENED, OPENING, CLOSING } = remoteOperations.PARAMS_CONFIG.ENUM_STATUS;
const ON = 1;
const FEATURE_RECORD = 17;

const shownFeatures: readonly ShownFeature[] = [
  'm_lock',
  'm_arm',
  'm_child',
  'm_care',
  'm_mainLock',
  'm_powerSave',
  's_alwaysOpen',
];

type FeatureStates = Partial<Record<ShownFeature, number>>;

/** The switches of one side, those that it doesn't know left out. */
function featuresOf(side: LockParams): FeatureStates {
  const known = shownFeatures.filter((name) => side[name] !== undefined);
  return Object.fromEntries(known.map((name) => [name, side[name]]));
}

/** Each switch as the lock has it, or as on its way to what the app has asked for. */
export function shownStates(config: ParamsConfig): FeatureStates {
  const app = paramsOf(config.appConfig);
  const lock = paramsOf(config.lockConfig);
  const states = featuresOf(lock);
  if (isLockSideCurrent(app, lock, config)) {
    return states;
  }
  for (const name of shownFeatures) {
    const asked = app[name];
    if (states[name] !== undefined && asked !== undefined && asked !== states[name]) {
      states[name] = asked === OPENED ? OPENING : CLOSING;
    }
  }
  return states;
}

async function fetchStatus({ deviceId, lockSn, devId }: CardDeviceInfoModel, signal?: AbortSignal) {
  const request = { deviceId, sn: lockSn, devId };
  const { data } = await GENERAL_LOCK_API.GENERAL_LOCK_GET_LOCK_STATUS(request, undefined, signal);
  const { configInfo, ...status } = omitNulls(data ?? {});
  const info =
    configInfo && tryParse('The configuration of a lock', () => parseJsonObject(configInfo));
  if (!info) {
    return { status };
  }
  globalSettingDao.setDeviceConfigInfo(deviceId, info);
  return { status: { ...status, configInfo }, info };
}

export type LockStatus = GeneralLockStatus & FeatureStates;

const showsFeatures = ({ uiProfile }: CardDeviceInfoModel) =>
  uiProfile?.DeviceDetail?.some(({ Category }) => Category === 'DeviceFeaturesStatusContainer');

/** `settled`: the last answer, whose switches still hold. They are kept apart, and cost a request. */
export async function getLockStatus(
  card: CardDeviceInfoModel,
  lastStatus?: FeatureStates,
  signal?: AbortSignal,
): Promise<LockStatus> {
  const { deviceId } = card;
  const [{ status }, config] = await Promise.all([
    fetchStatus(card, signal),
    !lastStatus && showsFeatures(card) ? fetchLockParams(deviceId, signal) : undefined,
  ]);
  const online = card.supportKeepAlive ? lockOnlineState(status) : status.online;
  const features = config
    ? tryParse('The parameters of a lock', () => shownStates(config))
    : lastStatus && featuresOf(lastStatus);
  return { ...status, ...(online !== undefined && { online }), ...features };
}

/** How the lock's camera is mounted and the like; empty when it is not known. */
export async function getDeviceConfigInfo(card: CardDeviceInfoModel): Promise<JsonObject> {
  try {
    return (await fetchStatus(card)).info ?? {};
  } catch (error) {
    Log_W('The configuration of a lock is not known', error);
    return {};
  }
}

/** One feature with its new state, 0 or 1. */
export type FeatureChange = Readonly<Partial<Record<FeatureName, number>>>;

/** Asks the lock for it; `getLockStatus` tells when it is done. */
export async function setFeatureMode(
  card: CardDeviceInfoModel,
  status: GeneralLockStatus,
  user: Pick<LockUserRow, 'displayName' | 'userName'> | null | undefined,
  change: FeatureChange,
): Promise<unknown> {
  const { deviceId } = card;
  const config = await fetchLockParams(deviceId);
  const lock = paramsOf(config.lockConfig);
  if (lock.r_video !== ON) {
    throw lockAsleepFailure(DomainType.LOCK_NOT_OPEN_KEEPALIVE, card);
  }
  if (lockOnlineState(status) !== ON) {
    throw lockAsleepFailure(DomainType.OPEN_KEEPALIVE_NOT_ONLINE, card);
  }
  const app = paramsOf(config.appConfig);
  // The lock takes over all that is written here, so an old record would switch other features back.
  const present = isLockSideCurrent(app, lock, config) ? featuresOf(lock) : {};
  const wanted: LockParams = { ...app, ...present, ...change, u_time: config.timestamp };
  const { data } = await GENERAL_LOCK_API.GENERAL_LOCK_SET_PARAMS_CONFIG({
    deviceId,
    appConfig: JSON.stringify(wanted),
    phoneModel: device.model,
    optRecord: recordOf(change, user?.displayName || user?.userName),
  });
  return data;
}

/** What will stand in the lock's records; the main bolt has none. */
function recordOf({ m_mainLock, ...change }: FeatureChange, userName: string | undefined) {
  const [switched] = Object.entries(change);
  if (!switched) {
    return undefined;
  }
  const [type, val] = switched;
  const data = {
    uid: 0,
    phoneModel: device.model,
    initiatorType: 1,
    submitType: 1,
    userNickname: userName || strings('lockDetailPage.appUserTitle'),
    type: type as FeatureName,
    val,
  } satisfies FeatureData;
  return JSON.stringify({ type: FEATURE_RECORD, data: JSON.stringify(data) });
}

/** Nothing when the lock's firmware is the newest. */
export async function checkNewVersion({ deviceId }: CardDeviceInfoModel) {
  return (await GENERAL_LOCK_API.CHECK_DEVICE_NEW_VERSION({ deviceId })).data;
}
