import type {
  Container,
  ContainerSize,
  IconSet,
  TileCode,
  UIProfile,
} from '@orsel/devices/profiles/UIProfile';
import { brand, logo, onOffIcons } from './containers';
import { localisedFields, type Translations, translations } from './translations';
import { picture } from './urls';

const tile = (
  Code: TileCode,
  size: ContainerSize,
  Icon: string | IconSet,
  title: Translations,
  Category = `${Code}Container`,
): Container => ({
  Category,
  Code,
  size,
  Icon,
  ...localisedFields('Desc', title),
});

const mode = (Category: string, icon: string, size: ContainerSize, title: Translations) =>
  tile('ModeSwitch', size, onOffIcons(icon), title, Category);

const usualModes = [
  mode(
    'EpidemicPreventionAndPurificationContainer',
    'icon-purify',
    'LARGE',
    translations('Purification', '防疫净化', '防疫淨化'),
  ),
  mode(
    'AirDisinfectionContainer',
    'icon-disinfect',
    'SMALL',
    translations('Disinfection', '空气消毒', '空氣消毒'),
  ),
  mode(
    'AirDetectionContainer',
    'icon-detect',
    'SMALL',
    translations('Detection', '空气监测', '空氣監測'),
  ),
  mode('HazeRemovalContainer', 'icon-haze', 'SMALL', translations('Haze Removal', '除霾', '除霾')),
];

const strengthModes = [
  mode(
    'StandardModeContainer',
    'icon-standard',
    'MIDDLE',
    translations('Standard', '标准模式', '標準模式'),
  ),
  mode(
    'StrongModeContainer',
    'icon-strong',
    'SMALL',
    translations('Strong', '强力模式', '強力模式'),
  ),
  mode(
    'LongActingModeContainer',
    'icon-long-acting',
    'SMALL',
    translations('Endurance', '长效模式', '長效模式'),
  ),
];

const screen = tile(
  'ScreenSwitch',
  'SMALL',
  onOffIcons('icon-screen'),
  translations('Screen', '屏幕', '螢幕'),
);
const baseScreen = tile(
  'L5TableScreenSwitch',
  'SMALL',
  onOffIcons('icon-screen'),
  translations('Base Screen', '底座屏幕', '底座螢幕'),
);
const lamp = tile(
  'WorkIndicatingLamp',
  'SMALL',
  onOffIcons('icon-lamp'),
  translations('Lamp', '工作指示灯', '工作指示燈'),
);
const doNotDisturb = tile(
  'SleepCtrl',
  'SMALL',
  onOffIcons('icon-sleep'),
  translations('Do Not Disturb', '勿扰', '勿擾'),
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
  translations('Network', '网络设置', '網絡設定'),
);
const users = tile(
  'ShareUsers',
  'SMALL',
  picture('icon-users'),
  translations('Users', '用户管理', '用戶管理'),
);
const settings = tile(
  'Setting',
  'SMALL',
  picture('icon-settings'),
  translations('Settings', '设置', '設定'),
);

const reading = (DetectionType: string, title: Translations) => ({
  DetectionType,
  size: 'SMALL' as const,
  ...localisedFields('Desc', title),
});

const airReadings = {
  Category: 'AccessoryDetectionContainer',
  DetectionList: [
    reading('CO2Detection', translations('CO₂ (ppm)', '二氧化碳 (ppm)')),
    reading('TVOCDetection', translations('TVOC (mg/m³)', 'TVOC (mg/m³)')),
    reading('CH2ODetection', translations('HCHO (mg/m³)', '甲醛 (mg/m³)')),
    reading('StrainerState', translations('Filter', '滤网寿命', '濾網壽命')),
  ],
};

const homeCard = (icon: string) => ({
  DeviceLogoIcon: picture(icon),
  IsDisplayDeviceName: true,
  IsDisplayOnline: false,
  IsDisplayNotification: true,
});

function createProfile(
  icon: string,
  name: Translations,
  tiles: Container[],
  accessoryIcon?: string,
): UIProfile {
  // Unlike other texts, this one has no variant without a language.
  const { Name_en, Name_zhCN, Name_zhHK } = localisedFields('Name', name);
  return {
    DeviceHomeCard: homeCard(icon),
    AccessoryInfo: { Name: { Name_en, Name_zhCN, Name_zhHK } },
    DeviceDetail: [
      logo(icon),
      {
        Category: 'DeviceStatusContainer',
        ConnectState: true,
        ConnectControl: true,
        ...(accessoryIcon && { AccessorySceneIcon: onOffIcons(accessoryIcon) }),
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

const standAlone = createProfile('sanitizer', translations('Sanitizer', '消毒机', '消毒機'), [
  ...usualModes,
  screen,
  lamp,
  users,
  settings,
]);
const createCarProfile = (name: Translations) =>
  createProfile(
    'sanitizer-car',
    name,
    [airReadings, ...usualModes, screen, users, settings],
    'icon-car-base',
  );

/** The fields at the top level are for accessories without a profile of their own. */
export const sanitizerScreens: UIProfile = {
  ...standAlone,
  StandAloneSceneUIProfile: standAlone,
  TableSceneUIProfile: createProfile(
    'sanitizer-table',
    translations('Table Base', '桌面底座', '桌面底座'),
    [airReadings, ...usualModes, screen, doNotDisturb, network, lamp, users, settings],
    'icon-table-base',
  ),
  UltraTableSceneUIProfile: createProfile(
    'sanitizer-table',
    translations('Ultra Base', 'Ultra底座', 'Ultra底座'),
    [airReadings, ...strengthModes, screen, baseScreen, network, users, settings],
    'icon-table-base',
  ),
  CarSceneUIProfile: createCarProfile(translations('Car Controller', '车载线控', '車載線控')),
  NewCarSceneUIProfile: createCarProfile(
    translations('New Car Controller', '新车载线控', '新車載線控'),
  ),
};
