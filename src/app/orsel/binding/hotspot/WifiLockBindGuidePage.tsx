import { GuideScreen } from '@components/GuideScreen';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { cards } from '@orsel/devices/CardController';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { getLocalizedField } from '@orsel/devices/profiles/getLocalizedField';
import { isiOS } from '@orsel/foundation/screen/PlatformUtils';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { showMissingProfile } from '@orsel/framework/dialogs/showMissingProfile';
import type { ScreenProps } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import type { StackNavigationOptions } from '@react-navigation/stack';
import { guideContent } from '../guideContent';
import { EngineerMode } from '../keypad/EngineerMode';
import type { NearbyLockParams } from '../keypad/NearbyLockParams';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    wifiLockBindGuidePage: NearbyLockParams;
  }
}

class WifiLockBindGuidePageStore extends BasePageStore {
  readonly name = 'WifiLockBindGuidePageStore';
  /** For service technicians, who turn it on with three quick taps on the picture. */
  readonly engineerMode = new EngineerMode(this);

  constructor(private readonly deviceProfile: DeviceProfile = {}) {
    super();
  }

  /** Preloads profile and pictures, because the lock's hotspot has no internet access. */
  override componentDidMount(): void {
    const { DeviceModel, UIProfile, FeaturesProfile } = this.deviceProfile;
    if (DeviceModel && UIProfile && FeaturesProfile) {
      cards().preLoadProfileAndImage(this.deviceProfile);
      return;
    }
    showMissingProfile(this.pageView, () => this.pageView.resetMainPage());
  }
}

/** Explains how to turn on the lock's hotspot. */
export class WifiLockBindGuidePage extends BaseComponent<
  WifiLockBindGuidePageStore,
  ScreenProps<'wifiLockBindGuidePage'>
> {
  static navigationOptions({ isSelectLock }: NearbyLockParams): StackNavigationOptions {
    return {
      title: strings(`wifiLockBindGuidePage.${isSelectLock ? 'headerTitle' : 'headerTitle2'}`),
    };
  }

  constructor(props: ScreenProps<'wifiLockBindGuidePage'>) {
    super(props, new WifiLockBindGuidePageStore(props.params.deviceProfile));
  }

  private readonly goNext = () =>
    this.replace(isiOS() ? 'wifiLockIOSConnectAPGuidePage' : 'wifiLockAndroidBindDevice', {
      ...this.props.params,
      engineerModeEnable: this.store.engineerMode.isOn,
    });

  override render() {
    const { deviceProfile = {}, isSelectLock } = this.props.params;
    const { pictures, text } = guideContent(deviceProfile);
    return (
      <GuideScreen
        pictures={pictures.slice(0, 1)}
        pictureHeight={234}
        onPressPicture={this.store.engineerMode.onTap}
        buttonTitle={strings(
          `wifiLockBindGuidePage.${isSelectLock ? 'headerTitle' : 'manageLock'}`,
        )}
        onPress={this.goNext}
      >
        <Text role="heading" style={textStyles.title}>
          {getLocalizedField(deviceProfile, 'ProductName')}
        </Text>
        <Text style={textStyles.body}>{text}</Text>
      </GuideScreen>
    );
  }
}
