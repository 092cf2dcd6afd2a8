import { connections } from '@orsel/foundation/constants/connections';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import type { BaseException } from '@orsel/foundation/errors/BaseException';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { showPopupAndGoBack } from '@orsel/framework/dialogs/showPopupAndGoBack';
import { Poll } from '@orsel/framework/Poll';
import type { ParamsOf } from '@orsel/framework/routes';
import { inChinese } from '@orsel/i18n/inChinese';
import { lockSetup } from '@orsel/lockchannel/NetConfigController';
import { actionBound, observable, when } from 'mobx';

const { INIT, SUCCESS } = connections.NET_CONFIG_STATUS;

const POLL_INTERVAL_MS = 2000;
const SUCCESS_DISPLAY_MS = 3000;
const SLOW_HINT_DELAY_MS = 40_000;

export class DeviceNetConfigPageStore extends BasePageStore {
  readonly name = 'DeviceNetConfigPageStore';
  /** "notInAccount": the lock is online, but could not be added to the account. */
  @observable accessor state: 'joining' | 'done' | 'failed' | 'notInAccount' = 'joining';
  @observable accessor isSlow = false;

  /**
   * Polls until the lock is online, then saves the lock's keys in the cloud. INIT means "try again": the
   * phone may still be leaving the lock's hotspot.
   */
  private readonly statusPoll = new Poll(this, {
    fetch: async () => {
      const outcome = await lockSetup().getNetConfigStatus();
      return outcome.data === SUCCESS ? lockSetup().saveLockKey() : outcome;
    },
    onSuccess: (status) => {
      if (status === 'saved') {
        this.handleSuccess();
      } else if (status !== INIT) {
        this.fail();
      }
    },
    onFailure: (failure) => this.fail(failure),
    intervalMs: POLL_INTERVAL_MS,
  });

  constructor(private readonly params: ParamsOf<'deviceNetConfig'>) {
    super();
  }

  override componentDidMount(): void {
    const { netInfo, unlockPwd } = this.params;
    this.request(lockSetup().sendKeyInfoAndNetInfo(netInfo, unlockPwd), {
      onSuccess: (code) => {
        if (code === errorCodes.ERROR_NET_CONFIG_PWD_ERROR) {
          this.showWrongPassword();
          return;
        }
        // Closes the lock's hotspot, so that the phone can reach the cloud again.
        lockSetup().sendNetConfigEnd();
        this.statusPoll.start();
        this.runAfter(SLOW_HINT_DELAY_MS, () => {
          this.isSlow = true;
        });
      },
      onFailure: this.fail,
    });
  }

  private showWrongPassword() {
    showPopupAndGoBack(this.pageView, {
      content: 'Wi-Fi 网络密码错误，请退出重新输入Wi-Fi密码',
      confirmBtnTxt: inChinese.confirm,
    });
  }

  private handleSuccess() {
    this.statusPoll.stop();
    this.state = 'done';
    this.runAfter(SUCCESS_DISPLAY_MS, () =>
      this.addCleanup(
        when(
          // Waits while another screen covers this one, for example because a visitor rings.
          () => this.isFocused,
          () => this.pageView.resetMainPage(),
        ),
      ),
    );
  }

  @actionBound private fail(failure?: BaseException): void {
    this.statusPoll.stop();
    // Saving the keys is the last step. If only this step fails, the lock is already online.
    const isLockOnline = failure?.requestType === DomainType.NET_CONFIG_SAVE_LOCK_KEY;
    this.state = isLockOnline ? 'notInAccount' : 'failed';
  }
}
