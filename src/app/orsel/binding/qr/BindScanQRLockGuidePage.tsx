/*
 * Shows the guide for the chosen model and hands over to the scanner when the button is pressed.
 * The scanner returns its text through a callback, which opens the result page with that text and
 * the same device profile. Adding the lock starts there, so leaving the guide or the scanner early
 * sends nothing.
 */
import { GuideScreen } from '@components/GuideScreen';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import type { ScreenProps } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import { guideContent } from '../guideContent';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    bindScanQRLockGuidePage: { deviceProfile: DeviceProfile };
  }
}

class BindScanQRLockGuidePageStore extends BasePageStore {
  readonly name = 'BindScanQRLockGuidePageStore';
}

/** Explains how to show the lock's QR code, then opens the scanner. */
export class BindScanQRLockGuidePage extends BaseComponent<
  BindScanQRLockGuidePageStore,
  ScreenProps<'bindScanQRLockGuidePage'>
> {
  constructor(props: ScreenProps<'bindScanQRLockGuidePage'>) {
    super(props, new BindScanQRLockGuidePageStore());
  }

  /**
   * An arrow function, because `onPress` receives it without its object and it still needs `this`.
   */
  private readonly scan = () =>
    this.navigate('scanCode', {
      // The text is passed on unchecked. The store of the result page parses it and rejects codes
      // that don't fit the profile.
      onScanResult: (QRResult) => {
        const { deviceProfile } = this.props.params;
        this.push('bindScanQRLockResultPage', { deviceProfile, QRResult });
      },
    });

  override render() {
    return (
      <GuideScreen
        {...guideContent(this.props.params.deviceProfile)}
        buttonTitle={strings('bindScanQRLockGuidePage.scanQRTitle')}
        onPress={this.scan}
      />
    );
  }
}
