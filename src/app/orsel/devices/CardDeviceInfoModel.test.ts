import type { StoredCard } from '@orsel/foundation/database/CardDeviceInfoHelper';
import { setLanguage } from '@orsel/i18n/strings';
import { DEVICE_ACCESSORY_TYPE } from '@orsel/sanitizer/logic/DEVICE_ACCESSORY_TYPE';
import { measureFastestRun } from '@orsel/testing/measureFastestRun';
import { CardDeviceInfoModel } from './CardDeviceInfoModel';
import type { DeviceState } from './DeviceRow';
import type { Container } from './profiles/UIProfile';

const cardWith = (extData: DeviceState) => new CardDeviceInfoModel({ extData });

test.each<[string, DeviceState, boolean, boolean]>([
  // With a backup battery, and without
  ['main battery low', { powerMode: 2, batteryValue: 10 }, true, true],
  [
    'main battery low, backup full',
    { powerMode: 3, batteryValue: 5, battery1Value: 50 },
    false,
    true,
  ],
  ['both low', { powerMode: 3, batteryValue: 5, battery1Value: 10 }, true, true],
  [
    'no main battery, backup full',
    { powerMode: 4, batteryValue: 0, battery1Value: 80 },
    false,
    true,
  ],
  ['on mains', { powerMode: 1, batteryValue: 0, battery1Value: 0 }, false, true],
  ['a low battery, and no word of its mode', { batteryValue: 5 }, true, true],
  ['levels unknown', { powerMode: 3 }, false, false],
])('%s', (_, state, withBackup, without) => {
  const lock = cardWith(state);
  expect(lock.isLowBattery()).toBe(without);
  const backed = Object.assign(cardWith(state), { featuresProfile: [{ Code: 'BackupBattery' }] });
  expect(backed.isLowBattery()).toBe(withBackup);
});

describe('a sanitizer', () => {
  const attach = { deviceId: 'X', deviceModel: 'R-M3d', deviceMqttTopic: 'T' };

  test('has a screen for each accessory, or one for all', () => {
    const table = { DeviceDetail: [{ Category: 'LogContainer' }] };
    const card = Object.assign(cardWith({}), { uiProfile: { TableSceneUIProfile: table } });
    expect(card.getDeviceUIProfile(DEVICE_ACCESSORY_TYPE.L5_DI_ZUO)).toBe(table);
    expect(card.getDeviceUIProfile(DEVICE_ACCESSORY_TYPE.XIAN_KONG)).toBe(card.uiProfile);
    expect(card.getDeviceDetailProfile()).toEqual([]);
    expect(cardWith({}).getHomeCardProfile(DEVICE_ACCESSORY_TYPE.DI_ZUO)).toEqual({});
  });

  test('is reached through the accessory that is attached', () => {
    const card = cardWith({ attach });
    expect(card.accessoryIsOnline('R-M3d')).toBe(true);
    expect(card.getAttachMqttP2PTopic('G')).toBe('T/p2p/G@@@X');
    card.extData = { attach: { ...attach, deviceId: '' } };
    expect(card.accessoryIsOnline('R-M3d')).toBe(false);
    expect(cardWith({ attach: null }).getAttachMqttP2PTopic('G')).toBe('');
  });

  const small: Container = { size: 'SMALL', Code: 'Otp' };
  const large: Container = { size: 'LARGE' };
  const undrawn: Container = { size: 'SMALL', Code: 'BleUnlock' };
  const gap: Container = { Category: 'placeHolder', size: 'SMALL' };
  const shown = (containers: Container[], version = '', hazeRemoval = 0) =>
    cardWith({}).disposeSanitizerContainers(containers, version, hazeRemoval);

  test.each([
    [
      [small, small],
      [small, small],
    ],
    [
      [small, large, small, small, small, large],
      [small, gap, large, small, small, small, gap, large],
    ],
    [
      [small, undrawn, large],
      [small, undrawn, gap, large],
    ],
    [
      [large, small],
      [large, small, gap],
    ],
  ])('fills its rows of small tiles (%#)', (containers, rows) => {
    expect(shown(containers)).toEqual(rows);
  });

  test('shows what its firmware can do', () => {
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
    const name = (...given: [string?, number?]) =>
      cardWith({}).getFYJHDisplayName(shown(containers, ...given));

    expect(shown(containers)).toEqual(containers);
    expect(shown(containers, '1.5', 0)).toEqual([purify]);
    expect(shown(containers, '1.5', 1)).toHaveLength(2);
    expect([name('1.5', 0), name('1.5', 1), name('2.1', 1)]).toEqual(['Clean', 'Purify', 'Later']);
    expect(cardWith({}).getFYJHDisplayName([])).toBe('智能模式');
  });
});

test('500 cards are built from the stored ones in less than 50 ms', async () => {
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
