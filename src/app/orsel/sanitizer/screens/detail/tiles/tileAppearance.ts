import type { Container, IconSet } from '@orsel/devices/profiles/UIProfile';
import { strings } from '@orsel/i18n/strings';
import { BleConstant as ble } from '../../../logic/BleConstant';
import type { SystemInfo } from '../../../logic/records/SystemInfo';
import { isKnownMode, workModeFromCategory } from './workModes';

const { NO_SERVICE, CONNECTED, CONNECTING } = ble.NET_WORK_STATE;
const { NO_CHARGING, STANDARD_ADAPTER_CHARGING, NON_STANDARD_ADAPTER_CHARGING } = ble.CHARGE_STATUS;
const ON = 1;

export interface TileState {
  readonly status: Partial<SystemInfo>;
  /** True if the sanitizer accepts commands. */
  readonly isLive: boolean;
  /** True if commands are sent over Bluetooth. */
  readonly isOverBle: boolean;
  /** True if the firmware version is known. The available settings depend on it. */
  readonly hasVersion: boolean;
}

export interface TileAppearance {
  /** URL. */
  readonly picture: string | undefined;
  readonly isEnabled: boolean;
  /** For tiles that act as a switch. */
  readonly isOn?: boolean;
  readonly note?: string;
}

type AppearanceWithIcon = Omit<TileAppearance, 'picture'> & { readonly icon?: keyof IconSet };

const isEnabledByDefault = true;

const getSwitchAppearance = (value: number | undefined, canSwitch = true): AppearanceWithIcon => ({
  isEnabled: canSwitch,
  isOn: value === ON,
});

/** False in detection mode (`JIANCE`), in which the sanitizer only measures the air. */
const isCleaningMode = ({ mode }: Partial<SystemInfo>) =>
  isKnownMode(mode) && mode !== ble.DEVICE_WORK_MODE_JIANCE;

/** For each mode that depends on the charger: the charge states in which it isn't available. */
const unsupportedChargeStates: Readonly<Record<number, readonly (number | undefined)[]>> = {
  [ble.DEVICE_L5_WORK_MODE_BIAOZHUN]: [NON_STANDARD_ADAPTER_CHARGING],
  [ble.DEVICE_L5_WORK_MODE_QIANGLI]: [NO_CHARGING, NON_STANDARD_ADAPTER_CHARGING],
  [ble.DEVICE_L5_WORK_MODE_CHANGXIAO]: [STANDARD_ADAPTER_CHARGING, NON_STANDARD_ADAPTER_CHARGING],
};

const activatedText = () => strings('sanitizerDeviceDetailPage.connectStatusActivated');

const appearances: Readonly<
  Record<string, (state: TileState, container: Container) => AppearanceWithIcon>
> = {
  ModeSwitch({ status }, { Category, Disable }) {
    const mode = workModeFromCategory(Category);
    const canSwitch =
      !Disable && !unsupportedChargeStates[mode ?? -1]?.includes(status.chargeStatus);
    const isOn = canSwitch && mode !== undefined && mode === status.mode;
    return { isEnabled: canSwitch, isOn, note: isOn ? activatedText() : undefined };
  },
  ScreenSwitch({ status }, { Disable }) {
    const note =
      status.screenState === ble.DEVICE_SCREEN_STATE_DARK
        ? strings('sanitizerDeviceDetailPage.screenOff')
        : strings('sanitizerDeviceDetailPage.screenOn');
    return { ...getSwitchAppearance(status.screenState, !Disable && isCleaningMode(status)), note };
  },
  L5TableScreenSwitch: ({ status }, { Disable }) =>
    getSwitchAppearance(status.l5TableScreenState, !Disable),
  WorkIndicatingLamp: ({ status }) => getSwitchAppearance(status.workIndictingLampStatus),
  SleepCtrl({ status }) {
    const appearance = getSwitchAppearance(status.doNotDisturbState, isCleaningMode(status));
    return { ...appearance, note: appearance.isOn ? activatedText() : undefined };
  },
  SetNetwork: ({ status, isOverBle }) => ({
    // Not through the cloud: the accessory loses that connection when it changes its network.
    isEnabled: isOverBle,
    icon: networkIcons[status.networkState ?? 0] ?? 'Offline',
  }),
  Setting: ({ hasVersion }) => ({ isEnabled: hasVersion }),
};

const networkIcons: Readonly<Record<number, keyof IconSet>> = {
  [NO_SERVICE]: 'Connected_No_Service',
  [CONNECTED]: 'Online',
  [CONNECTING]: 'Connecting',
};

/** Without a connection, the tile is disabled and shows no value. */
export function tileAppearance(container: Container, state: TileState): TileAppearance {
  const { Code = '', Icon } = container;
  const { isLive } = state;
  const getAppearance = Object.hasOwn(appearances, Code) ? appearances[Code] : undefined;
  const appearance = getAppearance?.(isLive ? state : { ...state, status: {} }, container) ?? {
    isEnabled: isEnabledByDefault,
  };
  const { icon = appearance.isOn ? 'Selected' : 'Unselected' } = appearance;
  return {
    picture: typeof Icon === 'object' ? Icon[icon] : Icon,
    isEnabled: isLive && appearance.isEnabled,
    isOn: appearance.isOn,
    note: isLive ? appearance.note : undefined,
  };
}
