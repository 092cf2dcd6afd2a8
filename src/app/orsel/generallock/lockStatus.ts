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
import { tryRead } from '@orsel/foundation/utils/tryRead';
import { strings } from '@orsel/i18n/strings';
import { device } from '@platform/device';
import { lockAsleepFailure } from './shared/expectedFailures';
import {
  fetchLockParams,
  isAppChangePending,
  isLockOnline,
  lockOnlineState,
  parseLockParams,
} from './shared/lockParams';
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

function pickFeatures(params: LockParams): FeatureStates {
  const known = shownFeatures.filter((name) => params[name] !== undefined);
  return Object.fromEntries(known.map((name) => [name, params[name]]));
}

/** Returns the state of each feature: OPENING or CLOSING while a change made in the app is pending. */
export function getFeatureStates(config: ParamsConfig): FeatureStates {
  const appParams = parseLockParams(config.appConfig);
  const lockParams = parseLockParams(config.lockConfig);
  const states = pickFeatures(lockParams);
  if (!isAppChangePending(appParams, lockParams, config)) {
    return states;
  }
  for (const name of shownFeatures) {
    const requested = appParams[name];
    if (states[name] !== undefined && requested !== undefined && requested !== states[name]) {
      states[name] = requested === OPENED ? OPENING : CLOSING;
    }
  }
  return states;
}

async function fetchStatus({ deviceId, lockSn, devId }: CardDeviceInfoModel, signal?: AbortSignal) {
  const request = { deviceId, sn: lockSn, devId };
  const { data } = await GENERAL_LOCK_API.GENERAL_LOCK_GET_LOCK_STATUS(request, undefined, signal);
  const { configInfo, ...status } = omitNulls(data ?? {});
  const info =
    configInfo && tryRead('The configuration of a lock', () => parseJsonObject(configInfo));
  if (!info) {
    return { status };
  }
  globalSettingDao.setDeviceConfigInfo(deviceId, info);
  return { status: { ...status, configInfo }, info };
}

export type LockStatus = GeneralLockStatus & FeatureStates;

const showsFeatures = ({ uiProfile }: CardDeviceInfoModel) =>
  uiProfile?.DeviceDetail?.some(({ Category }) => Category === 'DeviceFeaturesStatusContainer');

/** Reuses the features of `lastStatus`, if given, which saves a request. */
export async function getLockStatus(
  card: CardDeviceInfoModel,
  lastStatus?: FeatureStates,
  signal?: AbortSignal,
): Promise<LockStatus> {
  const { deviceId } = card;
  const [{ status }, paramsConfig] = await Promise.all([
    fetchStatus(card, signal),
    !lastStatus && showsFeatures(card) ? fetchLockParams(deviceId, signal) : undefined,
  ]);
  // Only locks that support keep-alive are shown as asleep.
  const online = card.supportKeepAlive ? lockOnlineState(status) : status.online;
  const features = paramsConfig
    ? tryRead('The parameters of a lock', () => getFeatureStates(paramsConfig))
    : lastStatus && pickFeatures(lastStatus);
  return { ...status, ...(online !== undefined && { online }), ...features };
}

/** Returns the lock's configuration, e.g. the orientation of its camera. Empty if the request fails. */
export async function getDeviceConfigInfo(card: CardDeviceInfoModel): Promise<JsonObject> {
  try {
    return (await fetchStatus(card)).info ?? {};
  } catch (error) {
    Log_W('The configuration of a lock could not be loaded', error);
    return {};
  }
}

/** A feature with its new state, 0 or 1. */
export type FeatureChange = Readonly<Partial<Record<FeatureName, number>>>;

/** Requests a change, which the lock applies later. */
export async function setFeatureMode(
  card: CardDeviceInfoModel,
  status: GeneralLockStatus,
  user: Pick<LockUserRow, 'displayName' | 'userName'> | null | undefined,
  change: FeatureChange,
): Promise<unknown> {
  const { deviceId } = card;
  const config = await fetchLockParams(deviceId);
  const lockParams = parseLockParams(config.lockConfig);
  if (lockParams.r_video !== ON) {
    throw lockAsleepFailure(DomainType.LOCK_NOT_OPEN_KEEPALIVE, card);
  }
  if (!isLockOnline(status)) {
    throw lockAsleepFailure(DomainType.OPEN_KEEPALIVE_NOT_ONLINE, card);
  }
  const appParams = parseLockParams(config.appConfig);
  // The lock applies all features in the request, so outdated values would change other features back. While
  // an earlier change from the app is pending, `appParams` has the latest values, otherwise `lockParams`.
  const latest = isAppChangePending(appParams, lockParams, config) ? {} : pickFeatures(lockParams);
  const appConfig: LockParams = { ...appParams, ...latest, ...change, u_time: config.timestamp };
  const { data } = await GENERAL_LOCK_API.GENERAL_LOCK_SET_PARAMS_CONFIG({
    deviceId,
    appConfig: JSON.stringify(appConfig),
    phoneModel: device.model,
    optRecord: createRecord(change, user?.displayName || user?.userName),
  });
  return data;
}

/** Returns the entry for the lock's records. Changes of the main bolt have none. */
function createRecord({ m_mainLock, ...change }: FeatureChange, userName: string | undefined) {
  const [changedFeature] = Object.entries(change);
  if (!changedFeature) {
    return undefined;
  }
  const [type, val] = changedFeature;
  const data = {
    uid: 0,
    phoneModel: device.model,
    // Requested in the app, not yet executed by the lock
    initiatorType: 1,
    submitType: 1,
    userNickname: userName || strings('lockDetailPage.appUserTitle'),
    type: type as FeatureName,
    val,
  } satisfies FeatureData;
  return JSON.stringify({ type: FEATURE_RECORD, data: JSON.stringify(data) });
}

/** Resolves to null if the lock has the latest firmware. */
export async function checkNewVersion({ deviceId }: CardDeviceInfoModel) {
  return (await GENERAL_LOCK_API.CHECK_DEVICE_NEW_VERSION({ deviceId })).data;
}
