import { createHash } from 'node:crypto';
import type { DeviceState } from '@orsel/devices/DeviceRow';
import { HOUR } from '../world/Clock';
import { profilesOf } from './documents';
import { lockModels } from './lockModels';
import { sampleLocks } from './locks';
import { sampleSanitizers } from './sanitizers';

const DAY = 24 * HOUR;

const digest = (text: string) => createHash('md5').update(text).digest('hex');

/** The IDs must stay the same after a restart of the simulator, because the app stores data under them. */
const createIds = (nickname: string, serialPrefix: string) => ({
  sn: (serialPrefix + digest(nickname)).slice(0, 16).toUpperCase(),
  devId: digest(`devId of ${nickname}`).slice(0, 16),
  deviceId: digest(`deviceId of ${nickname}`),
});

export function lockRow({ model, nickname, state, oldKey, shared }: (typeof sampleLocks)[number]) {
  const lockModel = lockModels.find((lock) => lock.model === model);
  if (!lockModel) {
    throw new Error(`No lock model "${model}"`);
  }
  return {
    categoryLvL1Name: '智能门锁',
    categoryLvL2Name: 'Smartlock',
    ...createIds(nickname, lockModel.serialPrefix),
    deviceModel: model,
    architectureType: lockModel.family,
    nickname,
    master: !shared,
    // Where the phone's key for the lock is. 0: in the phone's key store. 1: in the key service.
    connectType: oldKey ? 0 : 1,
    ...profilesOf(model),
    // `showType` 0: the phone can use the lock.
    extData: { showType: 0, status: 1, ...state },
  };
}

interface SanitizerSample {
  readonly nickname: string;
  readonly state: DeviceState;
}

export const sanitizerRow = ({ nickname, state }: SanitizerSample, model = 'R-M3') => ({
  categoryLvL1Name: '空气消毒机',
  categoryLvL2Name: 'Sanitizer',
  ...createIds(nickname, 'A0'),
  // Replaces the serial above, because a sanitizer's serial is twice as long.
  sn: digest(nickname).toUpperCase(),
  deviceModel: model,
  architectureType: '',
  nickname,
  master: true,
  connectType: 1,
  ...profilesOf(model),
  extData: { showType: 0, status: 1, ...state },
});

/** The device list of the sample account. */
export const sampleDevices = (now: number) =>
  [
    ...sampleLocks.map(lockRow),
    ...sampleSanitizers.map((sanitizer) => sanitizerRow(sanitizer)),
  ].map((row, index) => ({
    ...row,
    bindTime: now - (index + 1) * DAY,
  }));
