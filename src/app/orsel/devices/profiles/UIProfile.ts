import type { uiProfile } from '@orsel/foundation/constants/uiProfile';
import type { FeatureCode } from './FeaturesProfile';
import type { LocalizedFields, VersionRange } from './LocalizedFields';

type Constants = (typeof uiProfile)['UI_PROFILE'];
type DetailConstants = Constants['DeviceDetail'];
export type ContainerSize = keyof DetailConstants['size'];
/** What a tile of a device's screen opens or switches. */
export type TileCode = keyof DetailConstants['Code'];

/** Layout of a device's card and screen. Any field may be missing. Pictures are URLs. */
export interface UIProfile {
  readonly DeviceHomeCard?: HomeCard;
  /** The device's screen from top to bottom. The first container shows the device's picture. */
  readonly DeviceDetail?: readonly Container[];
  /** Kinds of key cards that users can add in management mode. */
  readonly BleManage?: { readonly AuthKey?: readonly CardKeyKind[] };
  /** Picture and text of the screen that explains remote unlocking. */
  readonly RemoteGuide?: { readonly Icon?: string; readonly TextZH?: string };
  readonly AccessoryInfo?: { readonly Name?: LocalizedFields<'Name'> };

  // UI profiles for a sanitizer without an accessory, and for each accessory. They replace the fields above.
  readonly StandAloneSceneUIProfile?: UIProfile;
  readonly TableSceneUIProfile?: UIProfile;
  readonly UltraTableSceneUIProfile?: UIProfile;
  readonly CarSceneUIProfile?: UIProfile;
  readonly NewCarSceneUIProfile?: UIProfile;
}

export interface HomeCard extends LocalizedFields<'DeviceLogoIcon'> {
  readonly IsDisplayDeviceName?: boolean;
  readonly IsDisplayOnline?: boolean;
  /** True if the card shows that a firmware update is available. */
  readonly IsDisplayNotification?: boolean;
  /** The first entry becomes the card's button. `NewQuickFeatures` takes precedence. */
  readonly QuickFeatures?: readonly QuickFeature[];
  readonly NewQuickFeatures?: readonly QuickFeature[];
}

export interface QuickFeature {
  readonly Code?: FeatureCode;
  readonly Icon?: string;
}

export interface CardKeyKind {
  readonly Category: keyof Constants['BleManage']['AuthKey']['Category'];
  readonly authType?: number;
  readonly Text?: string;
  readonly AuthIcon?: string;
  readonly GuideIcon?: readonly string[];
}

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

/**
 * Icons by level: Level_0, Level_20 … Level_100, Level_unknown, and any `iconKey` of a battery display rule.
 */
export type BatteryIcons = Readonly<Record<string, string | undefined>>;

/** A part of a device's screen. Each category uses some of these fields. */
export interface Container extends ContainerFields {
  /** Fields that depend on the sanitizer's firmware. Later entries override earlier ones. */
  readonly ContentList?: readonly ContainerFields[];
}

interface ContainerFields
  extends VersionRange,
    LocalizedFields<'Desc'>,
    LocalizedFields<'Icon', string | IconSet> {
  /**
   * One of `UI_PROFILE.DeviceDetail.Category`. Tiles can have any category, because their `Code` identifies
   * them.
   */
  readonly Category?: string;
  readonly size?: ContainerSize;
  readonly Code?: TileCode | FeatureCode;
  readonly Title?: string;
  readonly Disable?: boolean;
  /** Both bounds are included. */
  readonly ShowMinAppVersion?: string;
  readonly ShowMaxAppVersion?: string;

  // Advertisements and brands
  readonly Banners?: readonly BannerProfile[];
  readonly BrandLogo?: string;

  // A lock's buttons (`Functions`, or `AIFunctions` if it has the AI butler) and switches (`FeaturesStatus`).
  readonly Functions?: readonly FeatureButton[];
  readonly AIFunctions?: readonly FeatureButton[];
  readonly FeaturesStatus?: readonly FeatureButton[];

  // State of a lock
  readonly OnlineIcon?: {
    readonly online?: string;
    readonly offline?: string;
    readonly sleep?: string;
  };
  /** A boolean for sanitizers: true if the battery is shown. */
  readonly BatteryIcon?: BatteryIcons | boolean;
  /** For the backup battery. */
  readonly Battery1Icon?: BatteryIcons;
  readonly OutletIcon?: { readonly outletPower?: string };
  readonly BleUnlockIcon?: string;
  readonly LockStateIcon?: {
    readonly Open?: string;
    readonly Close?: string;
    readonly Unusual?: string;
  };
  readonly HttpVideoImage?: string;

  // State of a sanitizer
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

/** A value measured by a sanitizer's accessory. */
export interface Reading extends LocalizedFields<'Desc'> {
  readonly DetectionType?: string;
  readonly size?: ContainerSize;
  readonly Title?: string;
}
