import type { featuresProfile } from '@orsel/foundation/constants/featuresProfile';
import type { LocalizedFields, VersionRange } from './LocalizedFields';

export type FeatureCode = keyof (typeof featuresProfile)['FEATURES_PROFILE']['Code'];

/** What a device model can do, feature by feature. */
export type FeaturesProfile = readonly Feature[];

/** All but the first few fields belong to single features, which the comments name. */
export interface Feature extends VersionRange, LocalizedFields<'shareSignName'> {
  readonly Code: FeatureCode;
  /** The protocol that carries the feature on this model. */
  readonly Local?: string;
  /** Firmware that has the feature; none, or an empty list, means all. */
  readonly SupportVersions?: readonly VersionRange[];
  /** "H5": the feature is a web page. */
  readonly Implementation?: string;
  readonly Items?: readonly FeatureItem[];

  /** ScreenFillLight */
  readonly DefaultValue?: boolean;
  /** RemoteParameterSet */
  readonly Version?: number;
  /** ArchitectureType */
  readonly SubSolution?: string;
  /** BJ6Solution */
  readonly AuthTypeList?: readonly AuthType[];
  /** MandatoryKeepAlive: what needs the lock kept awake */
  readonly CodeList?: readonly FeatureCode[];
  /** CustomTheme */
  readonly ThemeType?: {
    readonly gif?: { readonly SupportVersions?: readonly VersionRange[] };
  };
  /** UploadTheme: the size of a picture, and into how many strips it is cut */
  readonly ThemeInfo?: {
    readonly Width?: number;
    readonly Height?: number;
    readonly SplitCount?: number;
  };
  /** GlobalizationList */
  readonly NewLanguage?: readonly LanguageRange[];
  /** ShareUser */
  readonly ShowShareUserButton?: boolean;
  readonly OnlyAdminCanShareUser?: boolean;
  /** UpdateUserPassword; true when it is missing */
  readonly CanDeleteAdminPassword?: boolean;
  /** DeviceDynamic */
  readonly ShowPicOperationRecordType?: readonly number[];
}

export interface AuthType extends LocalizedFields<'name'> {
  readonly authType?: number;
}

export interface LanguageRange extends VersionRange {
  readonly LanguageList?: readonly DeviceLanguage[];
}

/** A language in which the device itself speaks and writes. */
export interface DeviceLanguage {
  /** By which the device knows it. */
  readonly Code: number;
  readonly Desc: string;
}

/** Each feature fills its own of these fields. */
export interface FeatureItem extends LocalizedFields<'ServiceTypeTitle'> {
  /** Of a setting, a service (SupportBuyServices) or a kind of record (DeviceDynamic) */
  readonly Code?: string;

  // RemoteSet
  readonly OptType?: number;
  readonly OptMode?: string;
  readonly Desc?: string;
  readonly DefaultVal?: string;
  /** What a typed value must match. */
  readonly ValRegExp?: string;

  // SupportBatteryDisplayRule
  readonly greater?: number;
  readonly lessOrEqual?: number;
  readonly iconKey?: string;
  readonly text?: string;
  readonly color?: string;

  // SupportBuyServices
  readonly serviceType?: number;
}
