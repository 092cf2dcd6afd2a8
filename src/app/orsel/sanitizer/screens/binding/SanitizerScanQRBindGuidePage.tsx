import { GuideScreen } from '@components/GuideScreen';
import { getLocalizedField } from '@orsel/devices/profiles/getLocalizedField';
import { EventType } from '@orsel/foundation/constants/EventType';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import type { ScreenProps } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';

class SanitizerScanQRBindGuidePageStore extends BasePageStore {
  readonly name = 'SanitizerScanQRBindGuidePageStore';

  override componentWillMount(): void {
    super.componentWillMount();
    this.addListener(EventType.EVENT_TYPE_BIND_SUCCESS_PAGE_GO_BACK, () => this.pageView.goBack());
  }
}

/** Shows how a sanitizer is made ready for the phone, which then scans its code or looks for it. */
export class SanitizerScanQRBindGuidePage extends BaseComponent<
  SanitizerScanQRBindGuidePageStore,
  ScreenProps<'sanitizerScanQRBindGuidePage'>
> {
  constructor(props: ScreenProps<'sanitizerScanQRBindGuidePage'>) {
    super(props, new SanitizerScanQRBindGuidePageStore());
  }

  private readonly scanCode = () =>
    this.navigate('scanCode', {
      onScanResult: (QRResult) => {
        const { deviceProfile } = this.props.params;
        this.replace('sanitizerBindResultPage', { deviceProfile, QRResult });
      },
    });

  private readonly openBleScan = () =>
    this.navigate('sanitizerScanBleResultPage', this.props.params);

  override render() {
    const { AddMethod, Resources } = this.props.params.deviceProfile;
    const guide = Resources?.AddGuide ?? {};
    // In the user's language only where the model has a guide at all.
    const pictures = guide.AuthIcons?.length ? getLocalizedField(guide, 'AuthIcons') : undefined;
    const text = guide.AuthText ? getLocalizedField(guide, 'AuthText') : undefined;
    const isFoundByBluetooth = AddMethod === 'ScanBle';
    return (
      <GuideScreen
        pictures={pictures ?? []}
        pictureHeight={300}
        text={text}
        buttonTitle={
          isFoundByBluetooth
            ? strings('sanitizerScanQRBindGuidePage.startScanButtonTitle')
            : strings('sanitizerScanQRBindGuidePage.bindDeviceButtonTitle')
        }
        onPress={isFoundByBluetooth ? this.openBleScan : this.scanCode}
      />
    );
  }
}
