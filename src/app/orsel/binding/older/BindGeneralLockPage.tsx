/*
 * Shows the guide pictures and text of a lock model and, after a scan, opens the result screen
 * with the scanned text and the profile from the route parameters. The screen keeps no state of
 * its own.
 */
import { GuideScreen } from '@components/GuideScreen';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import type { ScreenProps } from '@orsel/framework/routes';
import { olderGuide } from './olderGuide';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    bindGeneralLockPage: { deviceProfile: DeviceProfile };
  }
}

class BindGeneralLockPageStore extends BasePageStore {
  readonly name = 'BindGeneralLockPageStore';
}

/** Old version of `BindScanQRLockGuidePage`, always in Chinese. */
export class BindGeneralLockPage extends BaseComponent<
  BindGeneralLockPageStore,
  ScreenProps<'bindGeneralLockPage'>
> {
  constructor(props: ScreenProps<'bindGeneralLockPage'>) {
    super(props, new BindGeneralLockPageStore());
  }

  private readonly scan = () =>
    this.navigate('scanCode', {
      onScanResult: (QRResult) => {
        const { deviceProfile } = this.props.params;
        // The text is passed on unchecked, whatever was scanned.
        // `BondJ2LockPageStore.parseScanCode` opens the same result screen, but looks at the start
        // of the text first.
        this.push('bindGeneralLockResultPage', { deviceProfile, QRResult });
      },
    });

  override render() {
    return (
      <GuideScreen
        {...olderGuide(this.props.params.deviceProfile)}
        buttonTitle="扫码绑定"
        onPress={this.scan}
      />
    );
  }
}
