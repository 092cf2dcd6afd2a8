import { confirm } from '@orsel/framework/dialogs/confirm';
import { HeaderBackButton } from '@orsel/framework/header/HeaderBackButton';
import type { ScreenProps } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import type { StackNavigationOptions } from '@react-navigation/stack';
import { HotspotGuide } from '../HotspotGuide';
import { hotspotNotes } from './hotspotNotes';
import { IOSConnectAPGuidePageStore } from './IOSConnectAPGuidePageStore';
import { cancelSetupOnLock, SetupComponent } from './SetupComponent';

/** Asks the user to join the hotspot of a D1 lock. Used on all phones, despite its name. */
export class IOSConnectAPGuidePage extends SetupComponent<
  IOSConnectAPGuidePageStore,
  ScreenProps<'iOSConnectAPGuide'>
> {
  constructor(props: ScreenProps<'iOSConnectAPGuide'>) {
    super(props, new IOSConnectAPGuidePageStore(props.params.deviceProfile));
  }

  protected override header(): StackNavigationOptions {
    return { headerLeft: () => <HeaderBackButton onPress={this.leave} /> };
  }

  protected override confirmLeave(): Promise<boolean> {
    return confirm(this, {
      content: strings('iOSConnectAPGuide.exitTip'),
      confirmBtnTxt: strings('iOSConnectAPGuide.exitTitle'),
    });
  }

  protected override cancelSetup(): void {
    cancelSetupOnLock();
    this.goBack();
  }

  override render() {
    return (
      <HotspotGuide
        deviceProfile={this.props.params.deviceProfile}
        notes={hotspotNotes}
        buttonTitle={strings('iOSConnectAPGuide.toWiFiPage')}
        onPress={this.store.openWifiSettings}
      />
    );
  }
}
