import type { StagedDeviceList } from '@orsel/devices/deviceList';
import type { RouteName, routeTable } from '@orsel/foundation/constants/routeTable';
import type { StackNavigationOptions } from '@react-navigation/stack';

/**
 * What the screens want to be opened with, by route name. Each screen adds its own beside itself:
 *
 *     declare module '@orsel/framework/routes' {
 *       interface RouteParams {
 *         lockDetailPage: { lockInfo: CardDeviceInfoModel };
 *       }
 *     }
 *
 * A route that isn't named here takes no parameters. The ones below are opened by the screen base.
 */
export interface RouteParams {
  /** `list`: the account's devices, for which the cloud has been asked already. */
  mainPage: { from?: string; list?: StagedDeviceList };
  login: { resetData?: OtherSignIn | null; resetKeyStore?: boolean };
  imageViewer: { imageDatas: ViewerRecord[]; currentIndex: number; configInfo?: unknown };
  videoViewer:
    | { videoDatas: ViewerRecord[]; currentIndex: number; configInfo?: unknown }
    | { data: unknown };
}

/** The sign-in of the same account on another phone. */
export interface OtherSignIn {
  timestamp?: number;
  phoneModel?: string;
}

/** A picture or video of a lock's record; `time` in milliseconds. */
export interface ViewerRecord {
  name: string;
  time: number;
  imageUrl?: string;
  videoUrl?: string;
}

export type ParamsOf<Name extends RouteName> = Name extends keyof RouteParams
  ? RouteParams[Name]
  : Record<never, never>;

/** Where one can go. The tabs of the main page aren't opened by name. */
export type StackRoute = keyof typeof routeTable;

/** A route with what it wants; parameters that are all optional may be left out. */
export type Destination<Name extends StackRoute> = Name extends StackRoute
  ? Partial<ParamsOf<Name>> extends ParamsOf<Name>
    ? [name: Name, params?: ParamsOf<Name>]
    : [name: Name, params: ParamsOf<Name>]
  : never;

/** What a screen may be told: that it is in front, or has been covered. */
export type FocusEvent = 'didFocus' | 'didBlur';

/** One screen's way through the app. */
export interface Navigation {
  /**
   * Opens a screen, or returns to it when it is open below this one; with other parameters it begins anew.
   * From below another screen it closes nothing.
   */
  navigate<Name extends StackRoute>(...to: Destination<Name>): void;
  /** Opens a further copy, also when such a screen is open. */
  push<Name extends StackRoute>(...to: Destination<Name>): void;
  /** Puts another screen in this one's place. */
  replace<Name extends StackRoute>(...to: Destination<Name>): void;
  /**
   * Closes this screen and what was opened from it; nothing when it is closed already. What has interrupted
   * the user meanwhile, such as a visitor, stays.
   */
  goBack(): void;
  /** Changes this screen's header; `ScreenCore.header` does it for the screens. */
  setOptions(options: StackNavigationOptions): void;
  /** Closes everything and opens these, the last one on top; below what has interrupted the user. */
  reset(...stack: Destination<StackRoute>[]): void;
  /** Whether nothing lies above this screen. */
  isFocused(): boolean;
  /** Gives back the function that ends the subscription. */
  addListener(event: FocusEvent, handler: () => void): () => void;
}

/** What the navigator hands to the screen of a route. */
export interface ScreenProps<Name extends RouteName = RouteName> {
  navigation: Navigation;
  params: ParamsOf<Name>;
}
