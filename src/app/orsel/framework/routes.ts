import type { StagedDeviceList } from '@orsel/devices/deviceList';
import type { RouteName, routeTable } from '@orsel/foundation/constants/routeTable';
import type { StackNavigationOptions } from '@react-navigation/stack';

/**
 * The parameters of each route. Screens declare theirs next to the screen class:
 *
 *     declare module '@orsel/framework/routes' {
 *       interface RouteParams {
 *         lockDetailPage: { lockInfo: CardDeviceInfoModel };
 *       }
 *     }
 *
 * Routes that aren't listed have no parameters. Those below are listed here because the base class of all
 * screens opens them.
 */
export interface RouteParams {
  /**
   * `from`: "splashPage" after the start of the app. `list`: the device list, if it is already being loaded.
   */
  mainPage: { from?: string; list?: StagedDeviceList };
  /**
   * `resetData`: the sign-in on another phone that has ended the session. `resetKeyStore`: true if the login
   * screen has to restore the user's key.
   */
  login: { resetData?: OtherSignIn | null; resetKeyStore?: boolean };
  /** `configInfo`: the lock's configuration from the cloud, which contains the rotation of its camera. */
  imageViewer: { imageDatas: ViewerRecord[]; currentIndex: number; configInfo?: unknown };
  /** `data` comes from `showVideoPlayView`, which is not called at present. */
  videoViewer:
    | { videoDatas: ViewerRecord[]; currentIndex: number; configInfo?: unknown }
    | { data: unknown };
}

/** A sign-in to the same account on another phone. */
export interface OtherSignIn {
  timestamp?: number;
  phoneModel?: string;
}

/** A picture or video of a lock record. `time` is in milliseconds. */
export interface ViewerRecord {
  name: string;
  time: number;
  imageUrl?: string;
  videoUrl?: string;
}

export type ParamsOf<Name extends RouteName> = Name extends keyof RouteParams
  ? RouteParams[Name]
  : Record<never, never>;

/** All routes except the tabs of the main page, which open together with `mainPage`. */
export type StackRoute = keyof typeof routeTable;

/** A route with its parameters. The parameters can be omitted if all of them are optional. */
export type Destination<Name extends StackRoute> = Name extends StackRoute
  ? Partial<ParamsOf<Name>> extends ParamsOf<Name>
    ? [name: Name, params?: ParamsOf<Name>]
    : [name: Name, params: ParamsOf<Name>]
  : never;

export type FocusEvent = 'didFocus' | 'didBlur';

export interface Navigation {
  /**
   * Opens a screen on top of all others, or returns to it if it is already open. If this screen is covered,
   * the screens above it stay open.
   */
  navigate<Name extends StackRoute>(...to: Destination<Name>): void;
  /** Opens another instance, even if the same screen is already open. */
  push<Name extends StackRoute>(...to: Destination<Name>): void;
  replace<Name extends StackRoute>(...to: Destination<Name>): void;
  /**
   * Closes this screen and the screens it has opened. Interrupting screens, such as a visitor's, stay open.
   */
  goBack(): void;
  /** Updates the header. Screens usually override `header` instead of calling this. */
  setOptions(options: StackNavigationOptions): void;
  /**
   * Replaces the whole stack; the last route is on top. Interrupting screens, such as a visitor's, stay open.
   */
  reset(...stack: Destination<StackRoute>[]): void;
  isFocused(): boolean;
  addListener(event: FocusEvent, handler: () => void): () => void;
}

export interface ScreenProps<Name extends RouteName = RouteName> {
  navigation: Navigation;
  params: ParamsOf<Name>;
}
