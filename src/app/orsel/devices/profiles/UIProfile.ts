import type { uiProfile } from '@orsel/foundation/constants/uiProfile';
import type { FeatureCode } from './FeaturesProfile';
import type { LocalizedFields, VersionRange } from './LocalizedFields';

type Words = (typeof uiProfile)['UI_PROFILE'];
type Detail = Words['DeviceDetail'];
export type ContainerSize = keyof Detail['size'];
/** What a tile of a detail screen opens or switches. */
export type TileCode = keyof Detail['Code'];

/** How a device's card and its screen look. Any field may be missing. Pictures are addresses. */
export interface UIProfile {
  readonly DeviceHomeCard?: HomeCard;
  /** The detail screen from top to bottom; the first container holds the device's picture. */
  readonly DeviceDetail?: readonly Container[];
  /** The kinds of card key that management mode offers. */
  readonly BleManage?: { readonly AuthKey?: readonly CardKeyKind[] };
  readonly RemoteGuide?: { readonly Icon?: string; readonly TextZH?: string };
  readonly AccessoryInfo?: { readonly Name?: LocalizedFields<'Name'> };

  // In place of all this when a sanitizer stands alone, or in one of its accessories
  readonly StandAloneSceneUIProfile?: UIProfile;
  readonly TableSceneUIProfile?: UIProfile;
  readonly UltraTableSceneUIProfile?: UIProfile;
  readonly CarSceneUIProfile?: UIProfile;
  readonly NewCarSceneUIProfile?: UIProfile;
}

export interface HomeCard extends LocalizedFields<'DeviceLogoIcon'> {
  readonly IsDisplayDeviceName?: boolean;
  readonly IsDisplayOnline?: boolean;
  readonly IsDisplayNotification?: boolean;
  /** The first one becomes the card's button; the new list goes before the old one. */
  readonly QuickFeatures?: readonly QuickFeature[];
  readonly NewQuickFeatures?: readonly QuickFeature[];
}

export interface QuickFeature {
  readonly Code?: FeatureCode;
  readonly Icon?: string;
}

export interface CardKeyKind {
  readonly Category: keyof Words['BleManage']['AuthKey']['Category'];
  readonly authType?: number;
  readonly Text?: string;
  readonly AuthIcon?: string;
  readonly GuideIcon?: readonly string[];
}

/** Pictures by the state of what they stand for. */
export type IconSet = {
  readonly [State in
    | 'Selected'
    | 'Unselected'
    | 'Selecting'
    | 'Unselecting'
    | 'Online'
    | 'Offline'
    | 'Connecting'
    | 'Connected_No_Service']?: string;
};

/** Pictures by level: Level_0, Level_20 … Level_100, Level_unknown, and what a display rule names. */
export type BatteryIcons = Readonly<Record<string, string | undefined>>;

/** One piece of a detail screen. Each category fills its own of these fields. */
export interface Container extends ContainerFields {
  /** What differs by the sanitizer's firmware; a later entry that fits goes over an earlier one. */
  readonly ContentList?: readonly ContainerFields[];
}

interface ContainerFields
  extends VersionRange,
    LocalizedFields<'Desc'>,
    LocalizedFields<'Icon', string | IconSet> {
  /** One of those in CONSTANT, or another: a tile is known by its code. */
  readonly Category?: string;
  readonly size?: ContainerSize;
  readonly Code?: TileCode | FeatureCode;
  readonly Title?: string;
  readonly Disable?: boolean;
  /** Both bounds included. */
  readonly ShowMinAppVersion?: string;
  readonly ShowMaxAppVersion?: string;

  // Advertisements and brands
  readonly Banners?: readonly BannerProfile[];
  readonly BrandLogo?: string;

  // Buttons and switches of a lock; the second list is for a lock with the AI butler
  readonly Functions?: readonly FeatureButton[];
  readonly AIFunctions?: readonly FeatureButton[];
  readonly FeaturesStatus?: readonly FeatureButton[];

  // The state of a lock
  readonly OnlineIcon?: {
    readonly online?: string;
    readonly offline?: string;
    readonly sleep?: string;
  };
  /** A sanitizer only says that it is to be shown. */
  readonly BatteryIcon?: BatteryIcons | boolean;
  readonly Battery1Icon?: BatteryIcons;
  readonly OutletIcon?: { readonly outletPower?: string };
  readonly BleUnlockIcon?: string;
  readonly LockStateIcon?: {
    readonly Open?: string;
    readonly Close?: string;
    readonly Unusual?: string;
  };
  readonly HttpVideoImage?: string;

  // The state of a sanitizer
  readonly ConnectState?: boolean;
  readonly ConnectControl?: boolean;
  readonly IonicStrength?: boolean;
  readonly PM2_5Detection?: boolean;
  readonly AccessorySceneIcon?: IconSet;
  readonly DetectionType?: string;
  readonly DetectionList?: readonly Reading[];
}

export interface FeatureButton extends LocalizedFields<'Desc'> {
  readonly Code?: FeatureCode;
  readonly Icon?: string | IconSet;
}

export interface BannerProfile {
  readonly Icon?: string;
  readonly Url?: string;
  readonly Width?: number;
  readonly Height?: number;
}

/** What a sanitizer's accessory measures. */
export interface Reading extends LocalizedFields<'Desc'> {
  readonly DetectionType?: string;
  readonly size?: ContainerSize;
  readonly Title?: string;
}
