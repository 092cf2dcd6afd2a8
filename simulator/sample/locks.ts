import type { DeviceState } from '@orsel/devices/DeviceRow';

interface SampleLock {
  readonly model: string;
  readonly nickname: string;
  readonly state: DeviceState;
  /** Added with an older version of the app, which stored the key for the lock in the phone's key store. */
  readonly oldKey?: true;
  /** Another user is the administrator. */
  readonly shared?: true;
}

/** One lock of each model. Together they show every state of a card. */
export const sampleLocks: readonly SampleLock[] = [
  {
    model: 'Z3R',
    nickname: 'Front door',
    state: {
      online: 1,
      onlineV2: 1,
      door: 1,
      batteryValue: 82,
      battery1Value: 64,
      powerMode: 3,
      firmwareVersion: '1.30.2',
      fwReadyVersion: '1.31.0',
    },
  },
  {
    model: 'W7',
    nickname: 'Villa',
    state: {
      online: 1,
      onlineV2: 2,
      door: 1,
      batteryValue: 55,
      battery1Value: 100,
      powerMode: 3,
      firmwareVersion: '1.28.0',
    },
  },
  {
    model: 'U3M+',
    nickname: 'Apartment',
    state: { online: 0, onlineV2: 0, door: 2, batteryValue: 9, firmwareVersion: '1.22.4' },
  },
  {
    model: 'H1R',
    nickname: 'Office',
    state: {
      online: 1,
      onlineV2: 1,
      door: 0,
      battery1Value: 71,
      powerMode: 1,
      firmwareVersion: '1.27.1',
    },
  },
  {
    model: 'L7/L7X',
    nickname: 'Studio',
    state: { online: true, door: 1, batteryValue: 90, firmwareVersion: '2.4.1' },
  },
  {
    model: 'F8C',
    nickname: 'Holiday home',
    state: { online: true, door: 1, batteryValue: 38, firmwareVersion: '1.26.3' },
  },
  {
    model: 'Z6R',
    nickname: 'Workshop',
    state: { online: true, door: 1, batteryValue: 67, firmwareVersion: '1.19.0' },
  },
  {
    model: 'H6R',
    nickname: 'Guest house',
    state: { online: true, door: 2, batteryValue: 18, firmwareVersion: '1.12.0' },
  },
  {
    model: 'P9R',
    nickname: 'Garage',
    shared: true,
    state: { online: true, door: 1, batteryValue: 74, firmwareVersion: '1.17.2' },
  },
  {
    model: 'D9',
    nickname: 'Cellar',
    oldKey: true,
    state: { online: false, door: 1, batteryValue: 44, firmwareVersion: '1.20.0' },
  },
  {
    model: 'B3',
    nickname: "Parents' flat",
    oldKey: true,
    state: { online: true, door: 1, batteryValue: 61, firmwareVersion: '1.18.0' },
  },
  // One lock for each reason why a card can be disabled (`showType`).
  {
    model: 'J2R',
    nickname: 'Garden gate',
    state: { showType: 1, online: false, batteryValue: 100, firmwareVersion: '1.10.0' },
  },
  {
    model: 'F8/F8H/F8H Pro',
    nickname: 'Shop',
    shared: true,
    state: { showType: 2, online: true, door: 1, batteryValue: 52, firmwareVersion: '1.26.0' },
  },
  {
    model: 'U3R',
    nickname: 'Club room',
    shared: true,
    state: { showType: 3, online: true, door: 1, batteryValue: 80, firmwareVersion: '1.15.0' },
  },
  {
    model: 'M4R',
    nickname: 'Letter box',
    state: { showType: 4, online: true, door: 1, batteryValue: 47, firmwareVersion: '1.11.0' },
  },
];
