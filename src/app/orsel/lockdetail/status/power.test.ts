import type { FeaturesProfile } from '@orsel/devices/profiles/FeaturesProfile';
import { setLanguage } from '@orsel/i18n/strings';
import type { LockState } from '../LockState';
import { getShowBatteryUI } from './getShowBatteryUI';
import { levelText, powerSupply } from './powerSupply';

// `Level_own` is only used by the display rules in the profile.
const icons = Object.fromEntries(
  ['unknown', '0', '20', '40', '60', '80', '100', 'own'].map((level) => [`Level_${level}`, level]),
);
const displayRules: FeaturesProfile = [
  {
    Code: 'SupportBatteryDisplayRule',
    Items: [
      // A rule without limits never applies.
      { iconKey: 'Level_0' },
      // Also applies to a level of 0, because a limit of 0 is ignored.
      { greater: 0, lessOrEqual: 20, iconKey: 'Level_own', text: '低', color: 'red' },
      { greater: 20, lessOrEqual: 50 },
    ],
  },
];
const RED = '#F93030';
const BLACK = '#000000';

beforeAll(() => setLanguage('zhCN'));

test.each<[number | undefined, FeaturesProfile, icon: string, text: string, color: string]>([
  [undefined, displayRules, 'unknown', '未知', BLACK],
  [0, [], '0', '0%', RED],
  [20, [], '20', '20%', RED],
  [21, [], '40', '21%', BLACK],
  [85, [], '100', '85%', BLACK],
  // An invalid level gets the picture for 100 %.
  [-1, [], '100', '-1%', BLACK],
  [0, displayRules, 'own', '低', 'red'],
  [50, displayRules, '100', '50%', 'black'],
  [51, displayRules, '100', '51%', 'black'],
])(
  'shows a battery level of %s',
  (value, featuresProfile, batteryIcon, batteryValue, titleColor) => {
    const expected = { batteryIcon, batteryValue, titleColor };
    expect(getShowBatteryUI({ featuresProfile }, value, icons)).toEqual(expected);
  },
);

// `battery1Value` is the level of the backup battery. Levels are ignored if `powerMode` says that the battery
// is missing.
const charged = { batteryValue: 80, battery1Value: 70 };

test.each<[string, LockState, main: string, backup: string, advice: string | undefined]>([
  [
    'an outlet but no backup battery',
    { ...charged, powerMode: 0 },
    '插座供电',
    '- -',
    '备用电池工作异常，请检查！',
  ],
  [
    'an outlet and a backup battery',
    { battery1Value: 5, powerMode: 1 },
    '插座供电',
    '5%',
    '电池工作正常！',
  ],
  [
    'a main battery but no backup battery',
    { ...charged, powerMode: 2 },
    '80%',
    '- -',
    '备用电池工作异常，请检查！',
  ],
  [
    'two charged batteries',
    { ...charged, batteryValue: 11, powerMode: 3 },
    '11%',
    '70%',
    '电池工作正常！',
  ],
  [
    'a low battery',
    { ...charged, batteryValue: 10, powerMode: 3 },
    '10%',
    '70%',
    '锂电池电量不足，请及时充电。',
  ],
  [
    'only its backup battery',
    { ...charged, powerMode: 4 },
    '- -',
    '70%',
    '主电池充电后，请及时插回！',
  ],
  ['an unknown power source', { ...charged, powerMode: -1 }, '未知', '- -', undefined],
])('describes the power supply of a lock with %s', (_, lock, main, backup, advice) => {
  const supply = powerSupply({ featuresProfile: [] }, { BatteryIcon: icons }, lock);
  const shown = [levelText(supply.main), levelText(supply.backup)];
  expect([...shown, supply.advice?.text]).toEqual([main, backup, advice]);
});
