import type { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import type { ScreenCoreProps } from '@orsel/framework/screen/ScreenCore';

/** The screen on which the gallery shows an example. */
export type Screen = BaseComponent<ManagedLockStore, ScreenCoreProps>;

/** Examples by name. Each returns an element to render, or opens a popup on the screen. */
export type Examples = Readonly<Record<string, (screen: Screen) => unknown>>;
