import type { featuresProfile } from '@orsel/foundation/constants/featuresProfile';
import type { LocalizedFields, VersionRange } from './LocalizedFields';

export type FeatureCode = keyof (typeof featuresProfile)['FEATURES_PROFILE']['Code'];

export type FeaturesProfile = readonly Feature[];

/**
 * Some fields belong to a single feature. The comment above such a field starts with the feature's code.
 * `shareSignName` belongs to Otp: the brand name in invitations to the lock's users.
 */
export interface Feature extends VersionRange, LocalizedFields<'shareSignName'> {
  readonly Code: FeatureCode;
  /** Protocol for the feature on this model. */
  readonly Local?: string;
  /** Firmware versions that support the feature. All versions if this is missing or empty. */
  readonly SupportVersions?: readonly VersionRange[];
  /** "H5" = the feature is a web page. */
  readonly Implementation?: string;
  readonly Items?: readonly FeatureItem[];

  /** ScreenFillLight */
  readonly DefaultValue?: boolean;
  /** RemoteParameterSet: 2 = the texts of the app call keep-alive "Real-time Control" */
  readonly Version?: number;
  /** ArchitectureType */
  readonly SubSolution?: string;
  /** BJ6Solution */
  readonly AuthTypeList?: readonly AuthType[];
  /** MandatoryKeepAlive: features that need the lock to be awake */
  readonly CodeList?: readonly FeatureCode[];
  /** CustomTheme */
  readonly ThemeType?: {
    readonly gif?: { readonly SupportVersions?: readonly VersionRange[] };
  };
  /** UploadTheme: the size of a picture, and the number of strips into which it is split */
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
  /** UpdateUserPassword. Defaults to true. */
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

/** A language for the device's display and voice. */
export interface DeviceLanguage {
  /** The device's ID for the language. */
  readonly Code: number;
  readonly Desc: string;
}

/** Each feature uses some of these fields. */
export interface FeatureItem extends LocalizedFields<'ServiceTypeTitle'> {
  /** ID of a setting, a service (SupportBuyServices) or a record type (DeviceDynamic) */
  readonly Code?: string;

  // RemoteSet
  readonly OptType?: number;
  /** Only "Switch" is supported. */
  readonly OptMode?: string;
  readonly Desc?: string;
  readonly DefaultVal?: string;
  readonly ValRegExp?: string;

  // SupportBatteryDisplayRule
  /** The rule applies to levels above `greater`, up to and including `lessOrEqual`. 0 = no limit. */
  readonly greater?: number;
  readonly lessOrEqual?: number;
  readonly iconKey?: string;
  readonly text?: string;
  readonly color?: string;

  // SupportBuyServices
  readonly serviceType?: number;
}
