import { Icon } from '@components/Icon';
import { BleErrorCode } from '@orsel/foundation/constants/BleErrorCode';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { oneAtATime } from '@orsel/framework/oneAtATime';
import type { ParamsOf } from '@orsel/framework/routes';
import { NewPassword } from '@orsel/framework/widgets/NewPassword';
import { KeyAuthController } from '@orsel/lockchannel/KeyAuthController';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { readUsers, thenRead } from '../../users/lockRecords';

export class LMPwdSetPageStore extends ManagedLockStore {
  readonly name = 'LMPwdSetPageStore';
  readonly entry = new NewPassword(this, {
    prompts: ['请输入开锁密码', '请再次输入开锁密码'],
    save: oneAtATime((password: string) => this.save(password)),
  });

  constructor(private readonly params: ParamsOf<'pwdSet'>) {
    super();
  }

  override componentDidMount(): void {
    this.forbidCapture();
  }

  private async save(password: string) {
    const { lockUserId } = this.params.lockUser;
    const { answer: code, reading } = await thenRead(
      this,
      this.ask(
        () => KeyAuthController.getInstance().sendSetUserLockPwd(password, lockUserId),
        ble.BLE_P_CMD_USER_SET_PASSWORD_RET,
      ),
      () => readUsers(this, { isOptional: true }),
    );
    if (code === undefined) {
      this.entry.typeAgain();
      this.lookWhetherTaken(reading);
    } else if (code === 0) {
      this.leadOn();
    } else {
      this.tellRefusal(code);
    }
  }

  /** A lock that stayed silent may have taken it all the same. */
  private async lookWhetherTaken(reading: Promise<unknown>) {
    const { lockUser, updatePwd } = this.params;
    await reading;
    if (!updatePwd && lockUser.pwdEnable && !this.hasEnded) {
      this.leadOn();
    }
  }

  private leadOn() {
    const { updatePwd, reloadInfo } = this.params;
    reloadInfo?.();
    if (updatePwd) {
      this.pageView.goBack();
    } else {
      this.pageView.replace('authKeyResult', {
        authType: ble.SELECT_AUTH_PWD,
        keyTypeName: '密码',
      });
    }
  }

  private tellRefusal(code: number) {
    const isTaken = code === BleErrorCode.BLE_ERR_BIZ_USER_PASSWORD_CONFLICT;
    this.pageView.showWarnPopup({
      warnIcon: <Icon name="alertCircleOutline" size={50} color={COLOR.COLOR_E9BD06} />,
      content: isTaken ? '已存在相似密码，请重新设置' : '用户密码设置失败',
      cancelable: false,
      confirmBtnTxt: '确定',
      confirmBtnOnPress: isTaken ? this.entry.reset : () => this.pageView.goBack(),
    });
  }
}
