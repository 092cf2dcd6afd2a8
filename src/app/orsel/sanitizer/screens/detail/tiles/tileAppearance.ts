import type { Container, IconSet } from '@orsel/devices/profiles/UIProfile';
import { strings } from '@orsel/i18n/strings';
import { BleConstant as ble } from '../../../logic/BleConstant';
import type { SystemInfo } from '../../../logic/records/SystemInfo';
import { isKnownMode, workModeFromCategory } from './workModes';

const { NO_SERVICE, CONNECTED, CONNECTING } = ble.NET_WORK_STATE;
const { NO_CHARGING, STANDARD_ADAPTER_CHARGING, NON_STANDARD_ADAPTER_CHARGING } = ble.CHARGE_STATUS;
const ON = 1;

/** What the tiles go by. */
export interface TileState {
  readonly status: Partial<SystemInfo>;
  /** The sanitizer takes commands; without it nothing can be pressed. */
  readonly isLive: boolean;
  /** It takes them over Bluetooth. */
  readonly isOverBle: boolean;
  readonly hasVersion: boolean;
}

export interface TileAppearance {
  /** An address. */
  readonly picture: string | undefined;
  readonly isEnabled: boolean;
  /** For what is switched. */
  readonly isOn?: boolean;
  readonly note?: string;
}

type AppearanceWithIcon = Omit<TileAppearance, 'picture'> & { readonly icon?: keyof IconSet };

const isEnabled = true;

const toggleAppearance = (value: number | undefined, canSwitch = true): AppearanceWithIcon => ({
  isEnabled: canSwitch,
  isOn: value === ON,
});

/** While it only measures, its screen stays on, and there is nothing to disturb. */
const isWorking = ({ mode }: Partial<SystemInfo>) =>
  isKnownMode(mode) && mode !== ble.DEVICE_WORK_MODE_JIANCE;

/** The stronger modes of L5 models depend on what feeds them. */
const unsupportedCharging: Readonly<Record<number, readonly (number | undefined)[]>> = {
  [ble.DEVICE_L5_WORK_MODE_BIAOZHUN]: [NON_STANDARD_ADAPTER_CHARGING],
  [ble.DEVICE_L5_WORK_MODE_QIANGLI]: [NO_CHARGING, NON_STANDARD_ADAPTER_CHARGING],
  [ble.DEVICE_L5_WORK_MODE_CHANGXIAO]: [STANDARD_ADAPTER_CHARGING, NON_STANDARD_ADAPTER_CHARGING],
};

const activated = () => strings('sanitizerDeviceDetailPage.connectStatusActivated');

const looks: Readonly<
  Record<string, (state: TileState, container: Container) => AppearanceWithIcon>
> = {
  ModeSwitch({ status }, { Category, Disable }) {
    const mode = workModeFromCategory(Category);
    const canSwitch = !Disable && !unsupportedCharging[mode ?? -1]?.includes(status.chargeStatus);
    const isOn = canSwitch && mode !== undefined && mode === status.mode;
    return { isEnabled: canSwitch, isOn, note: isOn ? activated() : undefined };
  },
  ScreenSwitch({ status }, { Disable }) {
    const note =
      status.screenState === ble.DEVICE_SCREEN_STATE_DARK
        ? strings('sanitizerDeviceDetailPage.screenOff')
        : strings('sanitizerDeviceDetailPage.screenOn');
    return { ...toggleAppearance(status.screenState, !Disable && isWorking(status)), note };
  },
  L5TableScreenSwitch: ({ status }, { Disable }) =>
    toggleAppearance(status.l5TableScreenState, !Disable),
  WorkIndicatingLamp: ({ status }) => toggleAppearance(status.workIndictingLampStatus),
  SleepCtrl({ status }) {
    const look = toggleAppearance(status.doNotDisturbState, isWorking(status));
    return { ...look, note: look.isOn ? activated() : undefined };
  },
  SetNetwork: ({ status, isOverBle }) => ({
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

/** How a tile looks, and whether it can be pressed. Without a connection nobody knows what is on. */
export function tileAppearance(container: Container, state: TileState): TileAppearance {
  const { Code = '', Icon } = container;
  const { isLive } = state;
  const draw = Object.hasOwn(looks, Code) ? looks[Code] : undefined;
  const look = draw?.(isLive ? state : { ...state, status: {} }, container) ?? { isEnabled };
  const { icon = look.isOn ? 'Selected' : 'Unselected' } = look;
  return {
    picture: typeof Icon === 'object' ? Icon[icon] : Icon,
    isEnabled: isLive && look.isEnabled,
    isOn: look.isOn,
    note: isLive ? look.note : undefined,
  };
}
