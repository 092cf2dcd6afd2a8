import { isBindingUrl } from '@orsel/cloud/api/OrselAPI';
import { cards } from '@orsel/devices/CardController';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';
import type { BaseComponent } from '@orsel/framework/BaseComponent';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { showPopupAndGoBack } from '@orsel/framework/dialogs/showPopupAndGoBack';
import type { BindingCode } from '@orsel/generallock/binding';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { strings } from '@orsel/i18n/strings';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import { actionBound, computed, observable } from 'mobx';
import { deviceMarkFromProfile } from '../scan/DeviceCode';
import { BindStatusPoll } from './BindStatusPoll';
import { bindErrorPopup, smsErrorMessage } from './bindErrors';
import { LockNamePrompt } from './LockNamePrompt';
import { type LockCodeError, parseLockCode } from './parseLockCode';

/** Delay before the user can reveal the code. Most locks have received it automatically by then. */
const SHOW_CODE_HINT_AFTER_S = 8;

type BindState =
  | 'sending'
  /** The user types the code on the lock. */
  | 'typing'
  | 'checking'
  | 'failed'
  | 'timedOut'
  /** The user types the code from the SMS on the lock. The app isn't notified of the result. */
  | 'smsSent';

interface ResultView extends BaseComponent {
  toLockDetailPage(lockInfo: CardDeviceInfoModel): void;
}

export class BindScanQRLockResultPageStore extends BasePageStore<ResultView> {
  readonly name = 'BindScanQRLockResultPageStore';
  @observable accessor bindState: BindState = 'sending';
  /** True after the user has revealed the code. */
  @observable accessor showBindCode = false;
  private code: BindingCode | undefined;
  private readonly bindStatusPoll = new BindStatusPoll(this, {
    onBound: (lock) => this.promptForLockName(lock),
    onTimeout: () => {
      this.bindState = 'timedOut';
    },
  });

  constructor(
    readonly deviceProfile: DeviceProfile,
    private readonly QRResult: string,
  ) {
    super();
  }

  /** The code that the user types on the lock. It comes from the QR code, and is empty if an SMS is sent. */
  get sms(): string {
    return this.code?.verifyCode ?? '';
  }

  private get isCodeInputAutomatic(): boolean {
    return this.deviceProfile.BindCodeInputType === CONSTANT.DEVICE_PROFILE.BindCodeInputType.Auto;
  }

  /** True while the user can reveal the code. */
  @computed get showBindTipBtn(): boolean {
    return (
      this.isCodeInputAutomatic && this.bindStatusPoll.elapsedSeconds >= SHOW_CODE_HINT_AFTER_S
    );
  }

  get connectionError(): string | undefined {
    return this.isNetwork
      ? this.bindStatusPoll.connectionError
      : strings('errorMessage.networkError');
  }

  override componentDidMount(): void {
    const { deviceProfile, QRResult } = this;
    this.request(cards().parseGeneralQRCode(QRResult), {
      onSuccess: (generalCode) => {
        // Null if the QR code has another format.
        if (generalCode) {
          const isExpectedModel =
            generalCode.deviceMarkString === deviceMarkFromProfile(deviceProfile);
          const data = generalCode.customDataString ?? '';
          this.bindOrShowError(
            isExpectedModel ? parseLockCode(data, deviceProfile) : 'deviceNotMatchTitle',
          );
        } else if (deviceProfile.AddMethod !== 'TLScanQR') {
          // The QR codes of General locks contain JSON, those of Tolvin locks ("TL") a URL.
          this.bindOrShowError(parseLockCode(QRResult));
        } else if (isBindingUrl(QRResult)) {
          this.sendSms();
        } else {
          this.bindOrShowError('scanQRContent');
        }
      },
    });
  }

  private bindOrShowError(code: BindingCode | LockCodeError) {
    if (typeof code === 'string') {
      showPopupAndGoBack(this.pageView, {
        headerTitle: strings('common.tipTxt'),
        content: strings(`bindScanQRLockResultPage.${code}`),
      });
      return;
    }
    this.code = code;
    this.request(generalLocks().sendBindGeneralLockSMS(code), {
      onSuccess: () => {
        if (this.isCodeInputAutomatic) {
          this.waitForLock();
        } else {
          this.bindState = 'typing';
        }
      },
      onFailure: (failure) => {
        this.bindState = 'failed';
        const popup = bindErrorPopup(failure);
        if (popup) {
          showPopupAndGoBack(this.pageView, { ...popup, cancelable: true });
        }
      },
    });
  }

  private sendSms() {
    this.request(tolvinLocks().sendBindJ2SMS(this.QRResult), {
      onSuccess: () => {
        this.bindState = 'smsSent';
      },
      onFailure: (failure) => {
        this.bindState = 'failed';
        this.pageView.showWarnPopup({
          content: smsErrorMessage(failure),
          confirmBtnTxt: strings('common.confirmTxt'),
        });
      },
    });
  }

  @actionBound waitForLock(): void {
    this.bindState = 'checking';
    this.bindStatusPoll.start(this.code?.deviceId ?? '');
  }

  @actionBound revealCode(): void {
    this.showBindCode = true;
  }

  private promptForLockName(lock: CardDeviceInfoModel | undefined) {
    if (!lock) {
      // The lock was added, but isn't in the device list yet.
      this.pageView.resetMainPage();
      return;
    }
    const { ProductName = '' } = this.deviceProfile;
    new LockNamePrompt(this, lock, () => this.pageView.toLockDetailPage(lock)).show(
      `${ProductName} ${lock.sn.slice(-4)}`,
    );
  }
}
