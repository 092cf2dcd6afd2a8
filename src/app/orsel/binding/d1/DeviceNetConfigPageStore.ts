import { connections } from '@orsel/foundation/constants/connections';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import type { BaseException } from '@orsel/foundation/errors/BaseException';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { tellAndLeave } from '@orsel/framework/dialogs/showPopupAndGoBack';
import { Poll } from '@orsel/framework/Poll';
import type { ParamsOf } from '@orsel/framework/routes';
import { inChinese } from '@orsel/i18n/inChinese';
import { lockSetup } from '@orsel/lockchannel/NetConfigController';
import { actionBound, observable, when } from 'mobx';

const { INIT, SUCCESS } = connections.NET_CONFIG_STATUS;

/** In milliseconds. */
const QUESTION_GAP = 2000;
const FAREWELL = 3000;
/** By then most locks are on their network. */
const DOUBT = 40_000;

export class DeviceNetConfigPageStore extends BasePageStore {
  readonly name = 'DeviceNetConfigPageStore';
  /** "unowned": the lock has its network, but the account does not have the lock. */
  @observable accessor state: 'joining' | 'done' | 'failed' | 'unowned' = 'joining';
  @observable accessor takesLong = false;

  /** The phone may be without the cloud for a while, until it has left the lock's network. */
  private readonly arrival = new Poll(this, {
    ask: async () => {
      const status = await lockSetup().getNetConfigStatus();
      return status.data === SUCCESS ? lockSetup().saveLockKey() : status;
    },
    take: (status) => {
      if (status === 'saved') {
        this.welcome();
      } else if (status !== INIT) {
        this.fail();
      }
    },
    onFailure: (failure) => this.fail(failure),
    gap: QUESTION_GAP,
  });

  constructor(private readonly params: ParamsOf<'deviceNetConfig'>) {
    super();
  }

  override componentDidMount(): void {
    const { netInfo, unlockPwd } = this.params;
    this.request(lockSetup().sendKeyInfoAndNetInfo(netInfo, unlockPwd), {
      take: (code) => {
        if (code === errorCodes.ERROR_NET_CONFIG_PWD_ERROR) {
          this.tellWrongPassword();
          return;
        }
        lockSetup().sendNetConfigEnd();
        this.arrival.start();
        this.after(DOUBT, () => {
          this.takesLong = true;
        });
      },
      onFailure: this.fail,
    });
  }

  private tellWrongPassword() {
    tellAndLeave(this.pageView, {
      content: 'Wi-Fi 网络密码错误，请退出重新输入Wi-Fi密码',
      confirmBtnTxt: inChinese.confirm,
    });
  }

  private welcome() {
    this.arrival.stop();
    this.state = 'done';
    this.after(FAREWELL, () =>
      this.untilUnmount(
        when(
          // Somebody may ring at another door meanwhile.
          () => this.isInFront,
          () => this.pageView.resetMainPage(),
        ),
      ),
    );
  }

  @actionBound private fail(failure?: BaseException): void {
    this.arrival.stop();
    const isOnNetwork = failure?.requestType === DomainType.NET_CONFIG_SAVE_LOCK_KEY;
    this.state = isOnNetwork ? 'unowned' : 'failed';
  }
}
