/*
 * One scan is read on mount and then either returned to the previous screen or opened. To open it,
 * the text is tested from the most specific form to the most general: links with a page of their
 * own, links that wrap a device's code, then the device's code itself. A device's code is matched
 * against the catalogue, and the model found decides which binding screen replaces the scanner.
 * Where a step finds no match, the chain ends in an error popup.
 */
import { cards } from '@orsel/devices/CardController';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import {
  extractMovaFromBindDeviceUrl as extractDeviceCode,
  isBindDeviceAllowedForApp,
  isBindDeviceUrl,
} from './bindDeviceLink';
import { type DeviceCode, deviceCodeFromGeneralQR, parseLegacyDeviceCode } from './DeviceCode';
import { pageForCode } from './pageForCode';
import { QrScan } from './QrScan';
import { type ScanError, showScanError } from './scanErrors';

const { ADD_DEVICE, RESET_ADMIN_PWD } = CONSTANT.GENERAL_QR_CODE_FORMAT.QR_TYPE;

export class GeneralScanQRPageStore extends BasePageStore {
  readonly name = 'GeneralScanQRPageStore';
  readonly scan = new QrScan(this);
  /**
   * The page passes this on when it unmounts. It stays empty unless a code is to be returned.
   */
  scanCodeResult = '';

  constructor(private readonly shouldReturnCode: boolean) {
    super();
  }

  override componentDidMount(): void {
    this.readCode();
  }

  private async readCode() {
    const code = await this.scan.read();
    // The screen may have closed during the wait, and navigating then would affect whichever
    // screen is now on top.
    if (code === undefined || this.isUnmounted) {
      return;
    }
    if (code === '') {
      // The user has closed Android's native scanner. Lets it disappear before this screen closes.
      this.runAfter(50, () => this.pageView.goBack());
    } else if (this.shouldReturnCode) {
      // Set before going back, because the page reads it while unmounting.
      this.scanCodeResult = code;
      this.pageView.goBack();
    } else {
      this.openCode(code);
    }
  }

  private openCode(code: string) {
    // A string is an error, an object holds the parameters of a web page, and anything falsy means
    // that the text must be examined further.
    const pageOrError = pageForCode(code);
    if (typeof pageOrError === 'string') {
      this.showError(pageOrError);
    } else if (pageOrError) {
      this.pageView.replace('generalWebviewPage', pageOrError);
    } else if (!isBindDeviceUrl(code)) {
      this.openDeviceCode(code);
    } else if (isBindDeviceAllowedForApp(code, CONSTANT.APP_DEVELOPER.LUMORA_APP.APPID)) {
      // If no code can be extracted, the link itself is parsed.
      this.openDeviceCode(extractDeviceCode(code) || code);
    } else {
      this.showError('otherApp');
    }
  }

  private openDeviceCode(text: string) {
    return this.request(cards().parseGeneralQRCode(text), {
      onSuccess: (code) => {
        // The older formats are tried both for text that isn't a general code and for general
        // codes of another type. A password reset code is handled first below, whatever this
        // finds.
        const device =
          code?.qrType === ADD_DEVICE ? deviceCodeFromGeneralQR(code) : parseLegacyDeviceCode(text);
        if (code?.qrType === RESET_ADMIN_PWD) {
          const params = code.customDataString ?? '';
          this.pageView.replace('generalLockResetAdminPwdTipPage', { params });
        } else if (device) {
          this.findModelAndOpen(device);
        } else {
          this.showError('unknown');
        }
      },
    });
  }

  private findModelAndOpen(device: DeviceCode) {
    const request = this.request(cards().getDevicesProfile(), {
      onSuccess: (catalogue) => {
        const deviceProfile = catalogue?.find((profile) => device.matches(profile));
        // Checked before the match, since a missing or empty catalogue would otherwise look like
        // an unsupported model.
        if (!catalogue?.length) {
          this.showError('noCatalogue');
        } else if (deviceProfile) {
          this.openBindingScreen(device.codeString, deviceProfile);
        } else {
          this.showError('unsupported');
        }
      },
    });
    return this.showLoadingWhile(request, { onDismiss: () => this.pageView.goBack() });
  }

  private openBindingScreen(QRResult: string, deviceProfile: DeviceProfile) {
    const { Category, AddMethod } = deviceProfile;
    // Smart doors are bound like smart locks. A `SmartDoor` with the method `TLScanQR` becomes
    // 'Smartlock TLScanQR' and opens the lock's screen.
    const kind = Category === 'SmartDoor' ? 'Smartlock' : Category;
    switch (`${kind} ${AddMethod}`) {
      case 'Smartlock GeneralScanQR':
        this.pageView.replace('generalWebviewPage', {
          type: CONSTANT.WEB_VIEW_TYPE.ADD_DEVICE_RESULT,
          qrResult: QRResult,
        });
        break;
      case 'Smartlock TLScanQR':
        this.pageView.replace('bindScanQRLockResultPage', { deviceProfile, QRResult });
        break;
      case 'Sanitizer ScanQR':
        this.pageView.replace('sanitizerBindResultPage', { deviceProfile, QRResult });
        break;
      default:
        // The model is in the catalogue, but this screen has no way to bind its combination of
        // category and method.
        this.showError('unsupported');
    }
  }

  private showError(error: ScanError) {
    showScanError(this, error);
  }
}
