import type { StoredCard } from '@orsel/foundation/database/CardDeviceInfoHelper';
import { setLanguage } from '@orsel/i18n/strings';
import { DEVICE_ACCESSORY_TYPE } from '@orsel/sanitizer/logic/DEVICE_ACCESSORY_TYPE';
import { measureFastestRun } from '@orsel/testing/measureFastestRun';
import { CardDeviceInfoModel } from './CardDeviceInfoModel';
import type { DeviceState } from './DeviceRow';
import type { Container } from './profiles/UIProfile';

const cardWith = (extData: DeviceState) => new CardDeviceInfoModel({ extData });

test.each<[string, DeviceState, boolean, boolean]>([
  // State, and the expected results for a model with the feature BackupBattery and for one without it.
  // `battery1Value` is the backup battery, `powerMode` a LOCK_POWER_MODE.
  ['a low main battery', { powerMode: 2, batteryValue: 10 }, true, true],
  [
    'a low main battery and a full backup battery',
    { powerMode: 3, batteryValue: 5, battery1Value: 50 },
    false,
    true,
  ],
  ['two low batteries', { powerMode: 3, batteryValue: 5, battery1Value: 10 }, true, true],
  [
    'no main battery and a full backup battery',
    { powerMode: 4, batteryValue: 0, battery1Value: 80 },
    false,
    true,
  ],
  ['mains power', { powerMode: 1, batteryValue: 0, battery1Value: 0 }, false, true],
  ['a low battery and an unknown power mode', { batteryValue: 5 }, true, true],
  ['unknown battery levels', { powerMode: 3 }, false, false],
])('checks for a low battery with %s', (_, state, withBackup, withoutBackup) => {
  const lock = cardWith(state);
  expect(lock.isLowBattery()).toBe(withoutBackup);
  const lockWithBackup = Object.assign(cardWith(state), {
    featuresProfile: [{ Code: 'BackupBattery' }],
  });
  expect(lockWithBackup.isLowBattery()).toBe(withBackup);
});

describe('a sanitizer', () => {
  const attach = { deviceId: 'X', deviceModel: 'R-M3d', deviceMqttTopic: 'T' };

  test('has a UI profile for each accessory, or one for all', () => {
    const table = { DeviceDetail: [{ Category: 'LogContainer' }] };
    const card = Object.assign(cardWith({}), { uiProfile: { TableSceneUIProfile: table } });
    // L5_DI_ZUO is a table base. XIAN_KONG, a wired controller, has no profile of its own here.
    expect(card.getDeviceUIProfile(DEVICE_ACCESSORY_TYPE.L5_DI_ZUO)).toBe(table);
    expect(card.getDeviceUIProfile(DEVICE_ACCESSORY_TYPE.XIAN_KONG)).toBe(card.uiProfile);
    expect(card.getDeviceDetailProfile()).toEqual([]);
    expect(cardWith({}).getHomeCardProfile(DEVICE_ACCESSORY_TYPE.DI_ZUO)).toEqual({});
  });

  test('has an MQTT topic for the attached accessory', () => {
    const card = cardWith({ attach });
    expect(card.accessoryIsOnline('R-M3d')).toBe(true);
    expect(card.getAttachMqttP2PTopic('G')).toBe('T/p2p/G@@@X');
    card.extData = { attach: { ...attach, deviceId: '' } };
    expect(card.accessoryIsOnline('R-M3d')).toBe(false);
    expect(cardWith({ attach: null }).getAttachMqttP2PTopic('G')).toBe('');
  });

  const small: Container = { size: 'SMALL', Code: 'Otp' };
  const large: Container = { size: 'LARGE' };
  // Only small containers with the code of a tile count towards a row.
  const nonTile: Container = { size: 'SMALL', Code: 'BleUnlock' };
  const placeholder: Container = { Category: 'placeHolder', size: 'SMALL' };
  const selectContainers = (containers: Container[], version = '', hazeRemoval = 0) =>
    cardWith({}).disposeSanitizerContainers(containers, version, hazeRemoval);

  // Columns: the containers in the profile, and those on the screen.
  test.each([
    [
      [small, small],
      [small, small],
    ],
    [
      [small, large, small, small, small, large],
      [small, placeholder, large, small, small, small, placeholder, large],
    ],
    [
      [small, nonTile, large],
      [small, nonTile, placeholder, large],
    ],
    [
      [large, small],
      [large, small, placeholder],
    ],
  ])('fills rows of small tiles with placeholders (%#)', (containers, rows) => {
    expect(selectContainers(containers)).toEqual(rows);
  });

  test('shows the containers and texts that its firmware supports', () => {
    setLanguage('en');
    const haze: Container = { Category: 'HazeRemovalContainer' };
    const purify: Container = {
      Category: 'EpidemicPreventionAndPurificationContainer',
      size: 'LARGE',
      Desc_en: 'Clean',
      ContentList: [
        { Desc_en: 'Purify', MinVersion: '1.2' },
        { Desc_en: 'Later', MinVersion: '2.0' },
      ],
    };
    const late: Container = { MinVersion: '2.0' };
    const containers = [haze, purify, late];
    const modeName = (...args: [string?, number?]) =>
      cardWith({}).getFYJHDisplayName(selectContainers(containers, ...args));

    // All containers are shown while the firmware version is unknown.
    expect(selectContainers(containers)).toEqual(containers);
    expect(selectContainers(containers, '1.5', 0)).toEqual([purify]);
    expect(selectContainers(containers, '1.5', 1)).toHaveLength(2);
    // The `ContentList` of this category is only for sanitizers that can remove haze.
    expect([modeName('1.5', 0), modeName('1.5', 1), modeName('2.1', 1)]).toEqual([
      'Clean',
      'Purify',
      'Later',
    ]);
    expect(cardWith({}).getFYJHDisplayName([])).toBe('智能模式');
  });
});

test('creates 500 cards from stored data in less than 50 ms', async () => {
  const extDataString = JSON.stringify({ status: 0, online: 1, batteryValue: 80, showType: 0 });
  const names = { devId: '1', deviceId: '1', sn: '0A01', deviceModel: 'J2R', name: 'Front door' };
  const kind = { categoryLvL1Name: '', categoryLvL2Name: 'Smartlock', architectureType: 'General' };
  const urls = { featuresProfileUrl: '', uiProfileUrl: '', deviceProfileUrl: '' };
  const rest = { master: true, connectType: 1, profileUTime: 1, extDataString };
  const stored: StoredCard = { ...names, ...kind, ...urls, ...rest };

  const build = () => Array.from({ length: 500 }, () => CardDeviceInfoModel.fromStored(stored));
  expect(await measureFastestRun(build)).toBeLessThan(50);
  expect(build()[499]).toMatchObject({
    name: 'Front door',
    online: 1,
    batteryValue: 80,
    extDataString,
  });
});
