import type { ScreenProps } from './routes';
import type { PageStore } from './screen/PageStore';
import type { ScreenCoreProps } from './screen/ScreenCore';
import { ScreenWithFeatures } from './screen/ScreenWithFeatures';

/**
 * Base of every screen. What a screen can do is spread over one class for each family, every one of
 * which uses those before it:
 *
 *     ScreenCore                  its store, ways to other screens, the back key
 *     ScreenWithAccountExits      to the login, when the account can't go on
 *     ScreenWithHud               loading indicator and toasts
 *     ScreenWithPopups            the general pop-up and what is made of it
 *     ScreenWithDialogs           pop-ups with a form of their own
 *     ScreenWithBanners           what slides down from the top edge
 *     ScreenWithKeypads           lock passwords
 *     ScreenWithManagementFrame   title bar, countdowns and end of the management mode
 *     ScreenWithBleUnlock         the dialog of an unlock over Bluetooth
 *     ScreenWithLockPages         the screens of one lock
 *     ScreenWithFeatures          what the tile of a lock's feature opens
 *
 * A new ability goes to its family's file.
 */
export abstract class BaseComponent<
  Store extends PageStore = PageStore,
  Props extends ScreenCoreProps = ScreenProps,
> extends ScreenWithFeatures<Props> {
  constructor(
    props: Props,
    readonly store: Store,
  ) {
    super(props, store);
  }
}
