import type { ScreenProps } from './routes';
import type { PageStore } from './screen/PageStore';
import type { ScreenCoreProps } from './screen/ScreenCore';
import { ScreenWithKeypads } from './screen/ScreenWithKeypads';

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
 *     ScreenWithKeypads           passwords on a keypad
 *
 * A new ability goes to its family's file. What the screens have in common on which somebody manages a
 * lock is in `ManagedLockComponent`.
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
