import { createHash } from 'node:crypto';
import type { DeviceState } from '@orsel/devices/DeviceRow';
import { HOUR } from '../world/Clock';
import { profilesOf } from './documents';
import { lockModels } from './lockModels';
import { sampleLocks } from './locks';
import { sampleSanitizers } from './sanitizers';

const DAY = 24 * HOUR;

const digest = (text: string) => createHash('md5').update(text).digest('hex');

/** The same ids every time: the phone keeps things under them. */
const identity = (nickname: string, serialPrefix: string) => ({
  sn: (serialPrefix + digest(nickname)).slice(0, 16).toUpperCase(),
  devId: digest(`devId of ${nickname}`).slice(0, 16),
  deviceId: digest(`deviceId of ${nickname}`),
});

export function lockRow({ model, nickname, state, oldKey, shared }: (typeof sampleLocks)[number]) {
  const about = lockModels.find((lock) => lock.model === model);
  if (!about) {
    throw new Error(`No lock model "${model}"`);
  }
  return {
    categoryLvL1Name: '智能门锁',
    categoryLvL2Name: 'Smartlock',
    ...identity(nickname, about.serialPrefix),
    deviceModel: model,
    architectureType: about.interface,
    nickname,
    master: !shared,
    connectType: oldKey ? 0 : 1,
    ...profilesOf(model),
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
  ...identity(nickname, 'A0'),
  // Twice as long as those of locks
  sn: digest(nickname).toUpperCase(),
  deviceModel: model,
  architectureType: '',
  nickname,
  master: true,
  connectType: 1,
  ...profilesOf(model),
  extData: { showType: 0, status: 1, ...state },
});

/** The devices of the sample account, as the cloud lists them. */
export const sampleDevices = (now: number) =>
  [...sampleLocks.map(lockRow), ...sampleSanitizers.map((one) => sanitizerRow(one))].map(
    (row, age) => ({
      ...row,
      bindTime: now - (age + 1) * DAY,
    }),
  );
