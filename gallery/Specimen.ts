import type { BaseComponent } from '@orsel/framework/BaseComponent';
import type { PageStore } from '@orsel/framework/screen/PageStore';
import type { ScreenCoreProps } from '@orsel/framework/screen/ScreenCore';

type Screen = BaseComponent<PageStore, ScreenCoreProps>;

/** By name. Each gives an element to draw on the page, or has the screen lay something over it. */
export type Specimens = Readonly<Record<string, (screen: Screen) => unknown>>;
