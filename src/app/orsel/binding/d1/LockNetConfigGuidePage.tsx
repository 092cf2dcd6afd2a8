import { GuideScreen } from '@components/GuideScreen';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { getLocalizedField } from '@orsel/devices/profiles/getLocalizedField';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { confirm } from '@orsel/framework/dialogs/confirm';
import { showPopupAndGoBack } from '@orsel/framework/dialogs/showPopupAndGoBack';
import type { ScreenProps } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import { lockSetup } from '@orsel/lockchannel/NetConfigController';
import { guideContent } from '../guideContent';

class LockNetConfigGuidePageStore extends BasePageStore {
  readonly name = 'LockNetConfigGuidePageStore';

  /** Creates the lock's keys before the phone joins the lock's hotspot, which has no internet access. */
  prepare(onSuccess: () => void) {
    const work = lockSetup().createNetConfigDeviceKey();
    return this.showLoadingWhile(
      this.request(work, {
        onSuccess,
        onFailure: () =>
          showPopupAndGoBack(this.pageView, {
            headerTitle: '提示',
            content: '进入配网模式失败，请稍后再试',
            confirmBtnTxt: '确认',
          }),
      }),
      { delay: 0 },
    );
  }
}

/** Explains how to prepare a D1 lock for its Wi-Fi setup. */
export class LockNetConfigGuidePage extends BaseComponent<
  LockNetConfigGuidePageStore,
  ScreenProps<'lockNetConfigGuide'>
> {
  constructor(props: ScreenProps<'lockNetConfigGuide'>) {
    super(props, new LockNetConfigGuidePageStore());
  }

  private readonly start = async () => {
    const isReady = await confirm(this, {
      headerTitle: '提示',
      content: strings('lockNetConfigGuide.pleaseConfirmLockInNetConfig'),
    });
    if (isReady) {
      const { deviceProfile } = this.props.params;
      // Despite its name, the next screen is used on all phones.
      await this.store.prepare(() => this.replace('iOSConnectAPGuide', { deviceProfile }));
    }
  };

  override render() {
    const { deviceProfile } = this.props.params;
    const { pictures, text } = guideContent(deviceProfile);
    return (
      <GuideScreen
        pictures={pictures.slice(0, 1)}
        buttonTitle={strings('lockNetConfigGuide.startNetConfig')}
        onPress={this.start}
      >
        <Text role="heading" style={textStyles.title}>
          {getLocalizedField(deviceProfile, 'ProductName')}
        </Text>
        {text !== undefined && <Text style={textStyles.body}>{text}</Text>}
      </GuideScreen>
    );
  }
}
