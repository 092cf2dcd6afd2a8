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

/** After so many seconds the lock may not have taken the code by itself. */
const SHOW_CODE_HINT_AFTER_S = 8;

type BindState =
  | 'sending'
  /** The user types the lock's code there. */
  | 'typing'
  | 'checking'
  | 'failed'
  | 'timedOut'
  /** An SMS says what to type at the lock; the app hears no more of it. */
  | 'smsSent';

interface ResultView extends BaseComponent {
  toLockDetailPage(lockInfo: CardDeviceInfoModel): void;
}

export class BindScanQRLockResultPageStore extends BasePageStore<ResultView> {
  readonly name = 'BindScanQRLockResultPageStore';
  @observable accessor bindState: BindState = 'sending';
  @observable accessor showBindCode = false;
  /** What the lock's code says, once it has been found right. */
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

  /** The text to type at the lock. */
  get sms(): string {
    return this.code?.verifyCode ?? '';
  }

  private get isCodeInputAutomatic(): boolean {
    return this.deviceProfile.BindCodeInputType === CONSTANT.DEVICE_PROFILE.BindCodeInputType.Auto;
  }

  @computed get showBindTipBtn(): boolean {
    return (
      this.isCodeInputAutomatic && this.bindStatusPoll.elapsedSeconds >= SHOW_CODE_HINT_AFTER_S
    );
  }

  /** Why it takes long. */
  get connectionError(): string | undefined {
    return this.isNetwork
      ? this.bindStatusPoll.connectionError
      : strings('errorMessage.networkError');
  }

  override componentDidMount(): void {
    const { deviceProfile, QRResult } = this;
    this.request(cards().parseGeneralQRCode(QRResult), {
      onSuccess: (general) => {
        if (general) {
          const isOfModel = general.deviceMarkString === deviceMarkFromProfile(deviceProfile);
          const data = general.customDataString ?? '';
          this.bind(isOfModel ? parseLockCode(data, deviceProfile) : 'deviceNotMatchTitle');
        } else if (deviceProfile.AddMethod !== 'TLScanQR') {
          this.bind(parseLockCode(QRResult));
        } else if (isBindingUrl(QRResult)) {
          this.sendSms();
        } else {
          this.bind('scanQRContent');
        }
      },
    });
  }

  private bind(code: BindingCode | LockCodeError) {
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

  /** The lock has the code, or gets it from the cloud, and tells the cloud when it is bound. */
  @actionBound waitForLock(): void {
    this.bindState = 'checking';
    this.bindStatusPoll.start(this.code?.deviceId ?? '');
  }

  @actionBound revealCode(): void {
    this.showBindCode = true;
  }

  private promptForLockName(lock: CardDeviceInfoModel | undefined) {
    if (!lock) {
      // It is the account's all the same, and will be among its devices.
      this.pageView.resetMainPage();
      return;
    }
    const { ProductName = '' } = this.deviceProfile;
    new LockNamePrompt(this, lock, () => this.pageView.toLockDetailPage(lock)).show(
      `${ProductName} ${lock.sn.slice(-4)}`,
    );
  }
}
