import { isBindingAddress } from '@orsel/cloud/api/OrselAPI';
import { CardController } from '@orsel/devices/CardController';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';
import type { BaseComponent } from '@orsel/framework/BaseComponent';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import type { WarnPopupOptions } from '@orsel/framework/dialogs/WarnPopup';
import type { BindingCode } from '@orsel/generallock/binding';
import { GeneralLocalManagerController } from '@orsel/generallock/GeneralLocalManagerController';
import { strings } from '@orsel/i18n/strings';
import { LocalManagerController } from '@orsel/lockfamilies/LocalManagerController';
import { actionBound, computed, observable } from 'mobx';
import { deviceMarkOf } from '../scan/DeviceCode';
import { LockWait } from './LockWait';
import { NewLockName } from './NewLockName';
import { type CodeFault, readLockCode } from './readLockCode';
import { whyNoSms, whyNotBound } from './whyNotBound';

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

const locks = () => GeneralLocalManagerController.getInstance();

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

  override componentDidMount(): void {
    const { deviceProfile, QRResult } = this;
    this.request(CardController.getInstance().parseGeneralQRCode(QRResult), (general) => {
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
    });
  }

  private bind(code: BindingCode | CodeFault) {
    if (typeof code === 'string') {
      this.tellAndLeave({
        headerTitle: strings('common.tipTxt'),
        content: strings(`bindScanQRLockResultPage.${code}`),
        cancelable: false,
      });
      return;
    }
    this.code = code;
    this.request(
      locks().sendBindGeneralLockSMS(code),
      () => {
        if (this.takesCodeItself) {
          this.waitForLock();
        } else {
          this.bindState = 'typing';
        }
      },
      (failure) => {
        this.bindState = 'failed';
        const news = whyNotBound(failure);
        if (news) {
          this.tellAndLeave(news);
        }
      },
    );
  }

  private sendSms() {
    this.request(
      LocalManagerController.getInstance().sendBindJ2SMS(this.QRResult),
      () => {
        this.bindState = 'smsSent';
      },
      (failure) => {
        this.bindState = 'failed';
        this.pageView.showWarnPopup({
          content: whyNoSms(failure),
          confirmBtnTxt: strings('common.confirmTxt'),
        });
      },
    );
  }

  private tellAndLeave(news: WarnPopupOptions) {
    this.pageView.showWarnPopup({
      ...news,
      confirmBtnTxt: strings('common.confirmTxt'),
      confirmBtnOnPress: () => this.pageView.goBack(),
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
