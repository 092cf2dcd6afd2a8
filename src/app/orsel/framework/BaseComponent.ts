import type { ScreenProps } from './routes';
import type { PageStore } from './screen/PageStore';
import type { ScreenCoreProps } from './screen/ScreenCore';
import { ScreenWithKeypads } from './screen/ScreenWithKeypads';

/**
 * Base class of all screens. Its features are spread over a chain of classes, each extending the previous
 * one:
 *
 *     ScreenCore                  store, navigation, back key
 *     ScreenWithSignOut           return to the login screen
 *     ScreenWithHud               loading indicator and toasts
 *     ScreenWithPopups            the general popup and its variants
 *     ScreenWithDialogs           dialogs with their own layout
 *     ScreenWithBanners           banners at the top of the screen
 *     ScreenWithKeypads           keypads for passwords
 */
export abstract class BaseComponent<
  Store extends PageStore = PageStore,
  Props extends ScreenCoreProps = ScreenProps,
> extends ScreenWithKeypads<Props> {
  constructor(
    props: Props,
    readonly store: Store,
  ) {
    super(props, store);
  }
}
