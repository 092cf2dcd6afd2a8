import { askWhether } from '@orsel/framework/dialogs/confirm';
import { BackArrow } from '@orsel/framework/header/HeaderBackButton';
import type { ScreenProps } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import type { StackNavigationOptions } from '@react-navigation/stack';
import { HotspotGuide } from '../HotspotGuide';
import { joinNotes } from './hotspotNotes';
import { IOSConnectAPGuidePageStore } from './IOSConnectAPGuidePageStore';
import { SetupComponent, tellLockToEnd } from './SetupComponent';

/** Leads the phone into the network that the lock has opened. */
export class IOSConnectAPGuidePage extends SetupComponent<
  IOSConnectAPGuidePageStore,
  ScreenProps<'iOSConnectAPGuide'>
> {
  constructor(props: ScreenProps<'iOSConnectAPGuide'>) {
    super(props, new IOSConnectAPGuidePageStore(props.params.deviceProfile));
  }

  protected override header(): StackNavigationOptions {
    return { headerLeft: () => <BackArrow onPress={this.leave} /> };
  }

  protected override isMeant(): Promise<boolean> {
    return askWhether(this, {
      content: strings('iOSConnectAPGuide.exitTip'),
      confirmBtnTxt: strings('iOSConnectAPGuide.exitTitle'),
    });
  }

  protected override giveUp(): void {
    tellLockToEnd();
    this.goBack();
  }

  override render() {
    return (
      <HotspotGuide
        deviceProfile={this.props.params.deviceProfile}
        notes={joinNotes}
        buttonTitle={strings('iOSConnectAPGuide.toWiFiPage')}
        onPress={this.store.openWifiSettings}
      />
    );
  }
}
