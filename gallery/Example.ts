import type { ManagedLockComponent } from '@orsel/framework/manage/ManagedLockComponent';
import type { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import type { ScreenCoreProps } from '@orsel/framework/screen/ScreenCore';

/** The screen of the gallery's phone. */
export type Screen = ManagedLockComponent<ManagedLockStore, ScreenCoreProps>;

/** By name. Each gives an element to draw on the page, or has the screen lay something over it. */
export type Specimens = Readonly<Record<string, (screen: Screen) => unknown>>;
