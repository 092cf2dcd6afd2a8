/*
 * Renders the four states of a `BondMobilePageStore` while a lock accepts or rejects the phone.
 * The class is an observer, so a change of `state` or of the cloud report draws the title, the
 * picture and the footer button again. The page acts on the store only through `retry` and
 * `cloudReport.load`, and leaves with `goBack`. The bond and the report to the cloud are separate
 * steps: a failed report appears below the success title and doesn't turn `bound` into `failed`.
 */
import { Button } from '@components/Button';
import { LiveText } from '@components/LiveText';
import { Page } from '@components/Page';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { UnlockEmblem } from '@orsel/framework/bleunlock/UnlockEmblem';
import type { ScreenProps } from '@orsel/framework/routes';
import { StateView } from '@orsel/framework/widgets/StateView';
import { strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import { StyleSheet, View } from 'react-native';
import { BondMobilePageStore } from './BondMobilePageStore';
import { LockAndPhone } from './LockAndPhone';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    /**
     * Without a profile, the store shows the missing-profile dialog and doesn't start advertising.
     */
    bondMobile: { deviceProfile?: DeviceProfile };
  }
}

/**
 * `render` looks up this table by the store's `state`, so a new state needs an entry here. `as
 * const` keeps the names literal, which lets `bondMobile.${title}` be checked as a string key.
 */
const titles = {
  waiting: ['waitingForLockConnectTitle', COLOR.COLOR_333333],
  binding: ['bondingTitle', COLOR.COLOR_333333],
  bound: ['bondSuccessTitle', COLOR.COLOR_2550F7],
  failed: ['bondFailedTitle', COLOR.COLOR_DA1111],
} as const;

/** Waits until a lock has accepted or rejected this phone as a key. */
@observer
export class BondMobilePage extends BaseComponent<BondMobilePageStore, ScreenProps<'bondMobile'>> {
  constructor(props: ScreenProps<'bondMobile'>) {
    super(props, new BondMobilePageStore(props.params.deviceProfile));
  }

  override render() {
    const { state } = this.store;
    const [title, color] = titles[state];
    return (
      <Page backgroundColor={COLOR.COLOR_WHITE} footer={this.renderButton()}>
        <View style={styles.scene}>
          {state === 'waiting' ? (
            <UnlockEmblem icon="cellphoneWireless" color={COLOR.COLOR_2550F7} hasWaves />
          ) : (
            <LockAndPhone link={state} />
          )}
        </View>
        <LiveText style={[textStyles.title, styles.centred, { color }]}>
          {strings(`bondMobile.${title}`)}
        </LiveText>
        {state === 'bound' && this.renderReport()}
      </Page>
    );
  }

  private renderReport() {
    const { cloudReport } = this.store;
    // The retry repeats only the cloud request. The lock has already accepted the phone, so it
    // isn't involved again.
    if (cloudReport.state === 'failed') {
      return (
        <StateView
          state="failed"
          text={strings('bondMobile.notInAccountTitle')}
          onRetry={cloudReport.load}
        />
      );
    }
    // For another value the comparison gives `false`, which React draws as nothing.
    return (
      // The phone is offline. The app sends the report later.
      cloudReport.value === 'waiting' && (
        <Text style={[textStyles.detail, styles.centred]}>
          {strings('bondMobile.waitsForNetworkTip')}
        </Text>
      )
    );
  }

  private renderButton() {
    switch (this.store.state) {
      case 'bound':
        return <Button title={strings('bondMobile.completeTitle')} onPress={() => this.goBack()} />;
      case 'failed':
        return <Button title={strings('bondMobile.retryTitle')} onPress={this.store.retry} />;
      // `waiting` and `binding` end through the lock's result or a timer, so there is nothing to
      // press.
      default:
        return null;
    }
  }
}

const styles = StyleSheet.create({
  scene: { alignItems: 'center', paddingTop: 40 },
  centred: { textAlign: 'center' },
});
