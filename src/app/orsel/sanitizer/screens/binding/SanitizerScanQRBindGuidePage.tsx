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

/**
 * Explains how to prepare a sanitizer for binding. The next step is to scan its QR code or to find it over
 * Bluetooth.
 */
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
    // `AuthIcons` and `AuthText` are the instructions. If one is empty, its translations are ignored too.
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
