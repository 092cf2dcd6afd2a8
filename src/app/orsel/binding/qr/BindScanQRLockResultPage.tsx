/*
 * Shows how far the adding of a scanned lock has come. The store gets the QR text, and its
 * `bindState` goes from `sending` to `typing` or `checking`, or to `smsSent` for locks that use an
 * SMS. The page derives the title, the code, the spinner and the button from that state and
 * reports presses through `waitForLock` and `revealCode`. In the other direction, the store calls
 * `toLockDetailPage` when the name prompt is done.
 */
import { Button } from '@components/Button';
import { CacheImage } from '@components/CacheImage';
import { LiveText } from '@components/LiveText';
import { Page } from '@components/Page';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import { ActivityIndicator, StyleSheet } from 'react-native';
import { BindScanQRLockResultPageStore } from './BindScanQRLockResultPageStore';

/**
 * Both routes below share this type, so their parameters can't drift apart.
 */
interface ScannedLock {
  deviceProfile: DeviceProfile;
  /** Text of the scanned code. */
  QRResult: string;
}

declare module '@orsel/framework/routes' {
  interface RouteParams {
    bindScanQRLockResultPage: ScannedLock;
    /** Another route to the same screen, for the screens in `binding/older`. */
    bindGeneralLockResultPage: ScannedLock;
  }
}

/**
 * Needs an entry for each `bindState`, because `render` builds the title's string key from it.
 */
const titleKeys = {
  sending: 'sendingCodeTitle',
  typing: 'inputCompletedContent',
  checking: 'checkingBindResultTitle',
  failed: 'lockAddFailedTitle',
  timedOut: 'lockAddTimeoutTitle',
  smsSent: 'sendCodeSuccessTitle',
} as const;

/** Adds a lock after its QR code was scanned, and shows the progress. */
@observer
export class BindScanQRLockResultPage extends BaseComponent<
  BindScanQRLockResultPageStore,
  ScreenProps<'bindScanQRLockResultPage'>
> {
  constructor(props: ScreenProps<'bindScanQRLockResultPage'>) {
    const { deviceProfile, QRResult } = props.params;
    super(props, new BindScanQRLockResultPageStore(deviceProfile, QRResult));
  }

  /**
   * Public, because the store calls it through its `ResultView` interface. The reset drops this
   * page from the history, so the user can't return to a finished binding.
   */
  toLockDetailPage(lockInfo: CardDeviceInfoModel): void {
    this.props.navigation.reset(['mainPage'], ['lockDetailPage', { lockInfo }]);
  }

  private renderButton() {
    // `waitForLock` can be taken out of the store like this because `actionBound` ties it to its
    // object.
    const { bindState, waitForLock } = this.store;
    switch (bindState) {
      case 'sending':
      case 'checking':
        return null;
      case 'typing':
        return (
          <Button
            title={strings('bindScanQRLockResultPage.inputCompletedTitle')}
            onPress={waitForLock}
          />
        );
      // Reached for `failed`, `timedOut` and `smsSent`. The page can do nothing more in these
      // states, so the button leads to the main page.
      default:
        return <Button title={strings('common.confirmTxt')} onPress={() => this.resetMainPage()} />;
    }
  }

  override render() {
    const {
      bindState,
      deviceProfile,
      // Despite its name, this code comes from the QR code and not from an SMS.
      sms: code,
      connectionError,
      showBindCode,
      showBindTipBtn,
    } = this.store;
    // Also limits the connection error below to states with work in progress. Going offline after
    // the end would otherwise put an error under a final title.
    const isBusy = bindState === 'sending' || bindState === 'checking';
    // `showBindCode` isn't reset when the poll ends, so the state has to be checked too. Without
    // it, a revealed code would stay visible after a timeout.
    const isRevealed = bindState === 'checking' && showBindCode;
    return (
      <Page backgroundColor={COLOR.COLOR_WHITE} footer={this.renderButton()}>
        <CacheImage
          source={{ uri: deviceProfile.Resources?.DeviceAddIcon }}
          resizeMode="contain"
          style={styles.picture}
        />
        <LiveText style={[textStyles.title, styles.text]}>
          {strings(`bindScanQRLockResultPage.${titleKeys[bindState]}`)}
        </LiveText>
        {isRevealed && (
          <Text style={[textStyles.body, styles.text]}>
            {strings('bindScanQRLockResultPage.inputCompletedContent1')}
          </Text>
        )}
        {(isRevealed || bindState === 'typing') && <Text style={styles.code}>{code}</Text>}
        {isBusy && <ActivityIndicator color={COLOR.COLOR_A3A3A3} />}
        {isBusy && connectionError && (
          <LiveText style={[textStyles.detail, styles.text]}>{connectionError}</LiveText>
        )}
        {bindState === 'checking' && showBindTipBtn && (
          <Touchable onPress={this.store.revealCode} style={styles.reveal}>
            <Text style={styles.link}>{strings('bindScanQRLockResultPage.showBindCodeTitle')}</Text>
          </Touchable>
        )}
      </Page>
    );
  }
}

/**
 * The fixed picture height reserves the space while the image loads, so the text below doesn't
 * jump. The automatic top margin of `reveal` pushes the link to the bottom of the free space.
 */
const styles = StyleSheet.create({
  picture: { height: 200, marginVertical: 16 },
  text: { textAlign: 'center' },
  code: {
    fontSize: 40,
    lineHeight: 56,
    fontWeight: '700',
    letterSpacing: 12,
    // Balances the letter spacing after the last character.
    paddingLeft: 12,
    textAlign: 'center',
    color: COLOR.COLOR_141418,
  },
  reveal: { marginTop: 'auto' },
  link: { color: COLOR.COLOR_2550F7, fontSize: 16, lineHeight: 24, textAlign: 'center' },
});
