/*
 * Shows how to get a lock with a keypad to connect, while the store advertises the phone and logs
 * in to the lock that answers. The page keeps no state: it renders the store's observables and
 * passes taps on the picture to the engineer mode.
 */
import { GuideScreen } from '@components/GuideScreen';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import { FirmwareNotes } from '../FirmwareNotes';
import { guideContent } from '../guideContent';
import { BondF8LockPageStore } from './BondF8LockPageStore';
import type { NearbyLockParams } from './NearbyLockParams';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    bondF8Lock: NearbyLockParams;
  }
}

/** Explains how to connect a lock with a keypad, and waits for the lock. */
@observer
export class BondF8LockPage extends BaseComponent<BondF8LockPageStore, ScreenProps<'bondF8Lock'>> {
  constructor(props: ScreenProps<'bondF8Lock'>) {
    super(props, new BondF8LockPageStore(props.params));
  }

  override render() {
    // `guideProfile` can be undefined at first, if the route gave only `selectLockDetail`, and the
    // observer renders again when it arrives. `showIOS13Alert` turns true on iPhones only, without
    // delay if the serial number is known and otherwise after six seconds.
    const { guideProfile, showIOS13Alert, lockLogin } = this.store;
    const { pictures, text } = guideContent(guideProfile);
    return (
      <GuideScreen
        pictures={pictures.slice(0, 1)}
        pictureHeight={234}
        onPressPicture={lockLogin.engineerMode.onTap}
        text={text}
        buttonTitle={strings('bondF8Lock.waitingForLockConnectTitle')}
      >
        {showIOS13Alert && (
          <FirmwareNotes
            advice={strings('bondF8Lock.timeoutTip')}
            reason={strings('bondF8Lock.iosBondTip')}
          />
        )}
      </GuideScreen>
    );
  }
}
