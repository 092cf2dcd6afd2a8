import type {
  Container,
  ContainerSize,
  IconSet,
  TileCode,
  UIProfile,
} from '@orsel/devices/profiles/UIProfile';
import { picture } from './addresses';
import { brand, logo, onOff } from './containers';
import { localised, type Names, names } from './translations';

const tile = (
  Code: TileCode,
  size: ContainerSize,
  Icon: string | IconSet,
  title: Names,
  Category = `${Code}Container`,
): Container => ({
  Category,
  Code,
  size,
  Icon,
  ...localised('Desc', title),
});

const mode = (Category: string, icon: string, size: ContainerSize, title: Names) =>
  tile('ModeSwitch', size, onOff(icon), title, Category);

const usualModes = [
  mode(
    'EpidemicPreventionAndPurificationContainer',
    'icon-purify',
    'LARGE',
    names('Purification', '防疫净化', '防疫淨化'),
  ),
  mode(
    'AirDisinfectionContainer',
    'icon-disinfect',
    'SMALL',
    names('Disinfection', '空气消毒', '空氣消毒'),
  ),
  mode('AirDetectionContainer', 'icon-detect', 'SMALL', names('Detection', '空气监测', '空氣監測')),
  mode('HazeRemovalContainer', 'icon-haze', 'SMALL', names('Haze Removal', '除霾', '除霾')),
];

const strengthModes = [
  mode(
    'StandardModeContainer',
    'icon-standard',
    'MIDDLE',
    names('Standard', '标准模式', '標準模式'),
  ),
  mode('StrongModeContainer', 'icon-strong', 'SMALL', names('Strong', '强力模式', '強力模式')),
  mode(
    'LongActingModeContainer',
    'icon-long-acting',
    'SMALL',
    names('Endurance', '长效模式', '長效模式'),
  ),
];

const screen = tile('ScreenSwitch', 'SMALL', onOff('icon-screen'), names('Screen', '屏幕', '螢幕'));
const baseScreen = tile(
  'L5TableScreenSwitch',
  'SMALL',
  onOff('icon-screen'),
  names('Base Screen', '底座屏幕', '底座螢幕'),
);
const lamp = tile(
  'WorkIndicatingLamp',
  'SMALL',
  onOff('icon-lamp'),
  names('Lamp', '工作指示灯', '工作指示燈'),
);
const quiet = tile(
  'SleepCtrl',
  'SMALL',
  onOff('icon-sleep'),
  names('Do Not Disturb', '勿扰', '勿擾'),
);
const network = tile(
  'SetNetwork',
  'SMALL',
  {
    Online: picture('icon-online'),
    Offline: picture('icon-network-offline'),
    Connecting: picture('icon-network-connecting'),
    Connected_No_Service: picture('icon-network-no-service'),
  },
  names('Network', '网络设置', '網絡設定'),
);
const users = tile(
  'ShareUsers',
  'SMALL',
  picture('icon-users'),
  names('Users', '用户管理', '用戶管理'),
);
const settings = tile(
  'Setting',
  'SMALL',
  picture('icon-settings'),
  names('Settings', '设置', '設定'),
);

const reading = (DetectionType: string, title: Names) => ({
  DetectionType,
  size: 'SMALL' as const,
  ...localised('Desc', title),
});

const airReadings = {
  Category: 'AccessoryDetectionContainer',
  DetectionList: [
    reading('CO2Detection', names('CO₂ (ppm)', '二氧化碳 (ppm)')),
    reading('TVOCDetection', names('TVOC (mg/m³)', 'TVOC (mg/m³)')),
    reading('CH2ODetection', names('HCHO (mg/m³)', '甲醛 (mg/m³)')),
    reading('StrainerState', names('Filter', '滤网寿命', '濾網壽命')),
  ],
};

const homeCard = (icon: string) => ({
  DeviceLogoIcon: picture(icon),
  IsDisplayDeviceName: true,
  IsDisplayOnline: false,
  IsDisplayNotification: true,
});

/** The screen of a sanitizer in one accessory, or in none. */
function scene(icon: string, name: Names, tiles: Container[], mark?: string): UIProfile {
  const { Name_en, Name_zhCN, Name_zhHK } = localised('Name', name);
  return {
    DeviceHomeCard: homeCard(icon),
    AccessoryInfo: { Name: { Name_en, Name_zhCN, Name_zhHK } },
    DeviceDetail: [
      logo(icon),
      {
        Category: 'DeviceStatusContainer',
        ConnectState: true,
        ConnectControl: true,
        ...(mark && { AccessorySceneIcon: onOff(mark) }),
      },
      {
        Category: 'DeviceDetectionContainer',
        IonicStrength: true,
        PM2_5Detection: true,
        BatteryIcon: true,
      },
      ...tiles,
      brand('brand-dunmarch'),
    ],
  };
}

const alone = scene('sanitizer', names('Sanitizer', '消毒机', '消毒機'), [
  ...usualModes,
  screen,
  lamp,
  users,
  settings,
]);
const inCar = (name: Names) =>
  scene(
    'sanitizer-car',
    name,
    [airReadings, ...usualModes, screen, users, settings],
    'icon-car-base',
  );

/** The UI profile of the R-M3. */
export const sanitizerScreens: UIProfile = {
  ...alone,
  StandAloneSceneUIProfile: alone,
  TableSceneUIProfile: scene(
    'sanitizer-table',
    names('Table Base', '桌面底座', '桌面底座'),
    [airReadings, ...usualModes, screen, quiet, network, lamp, users, settings],
    'icon-table-base',
  ),
  UltraTableSceneUIProfile: scene(
    'sanitizer-table',
    names('Ultra Base', 'Ultra底座', 'Ultra底座'),
    [airReadings, ...strengthModes, screen, baseScreen, network, users, settings],
    'icon-table-base',
  ),
  CarSceneUIProfile: inCar(names('Car Controller', '车载线控', '車載線控')),
  NewCarSceneUIProfile: inCar(names('New Car Controller', '新车载线控', '新車載線控')),
};
