import type { Container } from '@orsel/devices/profiles/UIProfile';
import { strings } from '@orsel/i18n/strings';
import { BleConstant as ble } from '../../logic/BleConstant';
import { DataReader } from '../../logic/protocol/DataReader';
import { readSystemInfo, type SystemInfo } from '../../logic/records/SystemInfo';
import { getWarnings } from './getWarnings';
import { getAirReading, pm25Level } from './panels/readings';
import { tileAppearance } from './tiles/tileAppearance';

const { DI_ZUO, L5_DI_ZUO, XIAN_KONG } = ble.DEVICE_ACCESSORY_TYPE;

/** A status without problems, except for `changes`. 36 bytes are long enough for all fields. */
const status = (changes: Partial<SystemInfo>): SystemInfo => ({
  ...readSystemInfo(new DataReader(new Uint8Array(36))),
  batteryValue: 80,
  TVOCCO2CH2OIsValid: 1,
  ...changes,
});

// The last column is the level, from 0 (best) to 5 (worst).
test.each<[string, Partial<SystemInfo>, string, number | undefined]>([
  ['CO2Detection', { CO2Value: 450, CO2PollutionValue: 0 }, '0450', 0],
  ['CO2Detection', { CO2Value: 10_001, CO2PollutionValue: 5 }, '9999', 5],
  ['TVOCDetection', { TVOCValue: 99, TVOCPollutionValue: 0 }, '<0.10', 0],
  ['TVOCDetection', { TVOCValue: 1239, TVOCPollutionValue: 3 }, '1.23', 3],
  ['TVOCDetection', { TVOCValue: 10_000, TVOCPollutionValue: 5 }, '9.99', 5],
  ['CH2ODetection', { CH2OValue: 59 }, '<0.06', 0],
  ['CH2ODetection', { CH2OValue: 80 }, '0.08', 0],
  ['StrainerState', { strainerState: 13 }, '13%', 3],
  ['StrainerState', { strainerState: 12 }, '12%', 5],
  [
    'StrainerState',
    { showStrainerTipType: 2 },
    strings('sanitizerDeviceDetailPage.filterExpiredTitle'),
    5,
  ],
  ['StrainerState', { TVOCCO2CH2OIsValid: 0 }, '----', undefined],
  // An unknown type with the name of a method that all objects have.
  ['toString', {}, '', undefined],
])('shows %s of %j as %s', (type, changes, value, level) => {
  expect(getAirReading(type, status(changes))).toEqual({ value, level });
});

test('shows no formaldehyde and no filter for older firmware', () => {
  const oldStatus = readSystemInfo(new DataReader(new Uint8Array(22)));
  const types = ['CO2Detection', 'CH2ODetection', 'StrainerState'];
  expect(types.map((type) => getAirReading(type, oldStatus).value)).toEqual(['0000', '', '']);
});

test('uses the dust level from the sanitizer, or calculates it from the value', () => {
  const levels = [50, 51, 300, 301].map((pm2_5Value) =>
    pm25Level(status({ pm2_5Value, pm2_5PollutionValue: undefined })),
  );
  expect(levels).toEqual([0, 1, 4, 5]);
  expect(pm25Level(status({ pm2_5Value: 20, pm2_5PollutionValue: 3 }))).toBe(3);
});

const badAir = { CO2ExceedStandard: 1, TVOCExceedStandard: 1, CH2OExceedStandard: 1 };

test.each<[string, Partial<SystemInfo>, string[]]>([
  ['a battery at 20 %', { batteryValue: 20 }, ['powerLowTip']],
  ['a battery that is charging', { batteryValue: 20, chargeStatus: 1 }, []],
  [
    'a blocked ion head and a non-standard adapter',
    { ionicHeadKeepOut: 1, chargeStatus: 2 },
    ['ionicHeaderIsKeepOut', 'useNonStandardAdapter'],
  ],
  ['bad air in a car', { ...badAir, accessory: XIAN_KONG }, ['ALLExceedStandardTextForCar']],
  ['bad air with an accessory without sensors', { ...badAir, accessory: L5_DI_ZUO }, []],
  [
    'two bad air readings and an old filter',
    { ...badAir, CO2ExceedStandard: 0, showStrainerTipType: 1, accessory: DI_ZUO },
    ['TVOCExceedStandardText', 'CH2OExceedStandardText', 'StrainerInsufficientSurplusText'],
  ],
])('shows the warnings for %s', (_, changes, keys) => {
  // The type of a computed key is too wide for `strings`, so it is cast to any valid key.
  const texts = keys.map((key) => strings(`sanitizerDeviceDetailPage.${key}` as 'common.tipTxt'));
  expect(getWarnings(status(changes))).toEqual(texts);
});

const Icon = { Selected: 'on', Unselected: 'off', Online: 'online', Offline: 'offline' };
const tile = (Code: Container['Code'], Category?: string): Container => ({ Code, Category, Icon });
// This tile selects mode 17, `DEVICE_L5_WORK_MODE_QIANGLI`.
const strongMode = tile('ModeSwitch', 'StrongModeContainer');
const detectionMode = { mode: ble.DEVICE_WORK_MODE_JIANCE };

test.each<[string, Container, Partial<SystemInfo>, object]>([
  [
    'the current mode',
    strongMode,
    { mode: 17, chargeStatus: 1 },
    { picture: 'on', isEnabled: true },
  ],
  ['a mode that needs a charger', strongMode, { mode: 17 }, { picture: 'off', isEnabled: false }],
  ['the screen', tile('ScreenSwitch'), { screenState: 1 }, { picture: 'on', isEnabled: true }],
  ['the screen in detection mode', tile('ScreenSwitch'), detectionMode, { isEnabled: false }],
  [
    'do-not-disturb in detection mode',
    tile('SleepCtrl'),
    { ...detectionMode, doNotDisturbState: 1 },
    {
      isEnabled: false,
      note: strings('sanitizerDeviceDetailPage.connectStatusActivated'),
    },
  ],
  [
    'the network during remote management',
    tile('SetNetwork'),
    { networkState: 2 },
    { picture: 'online', isEnabled: false },
  ],
  ['settings before the version is known', tile('Setting'), {}, { isEnabled: false }],
  ['an unknown function', tile('FanCtrl'), {}, { picture: 'off', isEnabled: true }],
])('returns the appearance of the tile for %s', (_, container, changes, appearance) => {
  const state = { status: status(changes), isLive: true, isOverBle: false, hasVersion: false };
  expect(tileAppearance(container, state)).toMatchObject(appearance);
  const disconnected = tileAppearance(container, { ...state, isLive: false });
  expect([disconnected.isEnabled, disconnected.note, disconnected.picture]).toEqual([
    false,
    undefined,
    container.Code === 'SetNetwork' ? 'offline' : 'off',
  ]);
});
