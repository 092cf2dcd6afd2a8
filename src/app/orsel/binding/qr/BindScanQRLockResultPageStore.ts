import { isBindingAddress } from '@orsel/cloud/api/OrselAPI';
import { cards } from '@orsel/devices/CardController';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';
import type { BaseComponent } from '@orsel/framework/BaseComponent';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { tellAndLeave } from '@orsel/framework/dialogs/showPopupAndGoBack';
import type { BindingCode } from '@orsel/generallock/binding';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { strings } from '@orsel/i18n/strings';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import { actionBound, computed, observable } from 'mobx';
import { deviceMarkOf } from '../scan/DeviceCode';
import { LockWait } from './BindStatusPoll';
import { whyNoSms, whyNotBound } from './bindErrors';
import { NewLockName } from './LockNamePrompt';
import { type CodeFault, readLockCode } from './parseLockCode';

/** After so many seconds the lock may not have taken the code by itself. */
const DOUBT = 8;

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
  private readonly wait = new LockWait(this, {
    onBound: (lock) => this.welcome(lock),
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

  private get takesCodeItself(): boolean {
    return this.deviceProfile.BindCodeInputType === CONSTANT.DEVICE_PROFILE.BindCodeInputType.Auto;
  }

  @computed get showBindTipBtn(): boolean {
    return this.takesCodeItself && this.wait.seconds >= DOUBT;
  }

  /** Why it takes long. */
  get trouble(): string | undefined {
    return this.isNetwork ? this.wait.trouble : strings('errorMessage.networkError');
  }

  override componentDidMount(): void {
    const { deviceProfile, QRResult } = this;
    this.request(cards().parseGeneralQRCode(QRResult), {
      take: (general) => {
        if (general) {
          const isOfModel = general.deviceMarkString === deviceMarkOf(deviceProfile);
          const data = general.customDataString ?? '';
          this.bind(isOfModel ? readLockCode(data, deviceProfile) : 'deviceNotMatchTitle');
        } else if (deviceProfile.AddMethod !== 'TLScanQR') {
          this.bind(readLockCode(QRResult));
        } else if (isBindingAddress(QRResult)) {
          this.sendSms();
        } else {
          this.bind('scanQRContent');
        }
      },
    });
  }

  private bind(code: BindingCode | CodeFault) {
    if (typeof code === 'string') {
      tellAndLeave(this.pageView, {
        headerTitle: strings('common.tipTxt'),
        content: strings(`bindScanQRLockResultPage.${code}`),
      });
      return;
    }
    this.code = code;
    this.request(generalLocks().sendBindGeneralLockSMS(code), {
      take: () => {
        if (this.takesCodeItself) {
          this.waitForLock();
        } else {
          this.bindState = 'typing';
        }
      },
      onFailure: (failure) => {
        this.bindState = 'failed';
        const news = whyNotBound(failure);
        if (news) {
          tellAndLeave(this.pageView, { ...news, cancelable: true });
        }
      },
    });
  }

  private sendSms() {
    this.request(tolvinLocks().sendBindJ2SMS(this.QRResult), {
      take: () => {
        this.bindState = 'smsSent';
      },
      onFailure: (failure) => {
        this.bindState = 'failed';
        this.pageView.showWarnPopup({
          content: whyNoSms(failure),
          confirmBtnTxt: strings('common.confirmTxt'),
        });
      },
    });
  }

  /** The lock has the code, or gets it from the cloud, and tells the cloud when it is bound. */
  @actionBound waitForLock(): void {
    this.bindState = 'checking';
    this.wait.begin(this.code?.deviceId ?? '');
  }

  @actionBound revealCode(): void {
    this.showBindCode = true;
  }

  private welcome(lock: CardDeviceInfoModel | undefined) {
    if (!lock) {
      // It is the account's all the same, and will be among its devices.
      this.pageView.resetMainPage();
      return;
    }
    const { ProductName = '' } = this.deviceProfile;
    new NewLockName(this, lock, () => this.pageView.toLockDetailPage(lock)).ask(
      `${ProductName} ${lock.sn.slice(-4)}`,
    );
  }
}
