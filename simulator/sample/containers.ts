import type { Container, ContainerSize } from '@orsel/devices/profiles/UIProfile';
import {
  type Feature,
  featureAppearances,
  type Switch,
  switchAppearances,
} from './featureAppearances';
import { localisedFields } from './translations';
import { picture } from './urls';

export const onOffIcons = (icon: string) => ({
  Selected: picture(`${icon}-on`),
  Unselected: picture(`${icon}-off`),
});

const batteryLevels = Object.fromEntries(
  ['0', '20', '40', '60', '80', '100', 'unknown'].map((level) => [
    `Level_${level}`,
    picture(`icon-battery-${level}`),
  ]),
);

const statusSlots = {
  online: {
    OnlineIcon: {
      online: picture('icon-online'),
      offline: picture('icon-offline'),
      sleep: picture('icon-sleep-off'),
    },
  },
  ble: { BleUnlockIcon: picture('icon-ble-unlock') },
  door: {
    LockStateIcon: {
      Open: picture('icon-anti-lock-off'),
      Close: picture('icon-anti-lock-on'),
      Unusual: picture('icon-offline'),
    },
  },
  battery: { BatteryIcon: batteryLevels },
  backupBattery: {
    Battery1Icon: batteryLevels,
    OutletIcon: { outletPower: picture('icon-outlet') },
  },
};

export const logo = (name: string): Container => ({
  Category: 'DeviceLogoContainer',
  Icon: picture(name),
});

export const status = (...slots: (keyof typeof statusSlots)[]): Container =>
  Object.assign({ Category: 'DeviceStatusContainer' }, ...slots.map((slot) => statusSlots[slot]));

export const tile = (Code: Feature, size: ContainerSize): Container => ({
  Category: `${Code}Container`,
  Code,
  size,
  Icon: picture(featureAppearances[Code].icon),
  ...localisedFields('Desc', featureAppearances[Code].names),
});

export const switches = (...codes: Switch[]): Container => ({
  Category: 'DeviceFeaturesStatusContainer',
  FeaturesStatus: codes.map((Code) => {
    const { Selected, Unselected } = onOffIcons(switchAppearances[Code].icon);
    return {
      Code,
      Icon: { Selected, Selecting: Selected, Unselected, Unselecting: Unselected },
      ...localisedFields('Desc', switchAppearances[Code].names),
    };
  }),
});

const buttons = (codes: readonly Feature[]) =>
  codes.map((Code) => ({
    Code,
    Icon: picture(featureAppearances[Code].icon),
    ...localisedFields('Desc', featureAppearances[Code].names),
  }));

/** `withButler` replaces `codes` on locks with the AI butler. */
export const features = (
  codes: readonly Feature[],
  withButler?: readonly Feature[],
): Container => ({
  Category: 'DeviceFeatureContainer',
  Functions: buttons(codes),
  ...(withButler && { AIFunctions: buttons(withButler) }),
});

export const banners = (...items: { icon: string; url: string }[]): Container => ({
  Category: 'AdsContainer',
  Banners: items.map(({ icon, url }) => ({
    Icon: picture(icon),
    Url: url,
    Width: 350,
    Height: 90,
  })),
});

export const brand = (name: string): Container => ({
  Category: 'BrandLogoContainer',
  BrandLogo: picture(name),
});

export const logContainer = (): Container => ({
  Category: 'LogContainer',
  Icon: picture('icon-records'),
});
