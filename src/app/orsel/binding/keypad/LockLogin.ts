import { appWide } from '@orsel/appwide/AppWideController';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { showPopupAndGoBack } from '@orsel/framework/dialogs/showPopupAndGoBack';
import type { WarnPopupOptions } from '@orsel/framework/dialogs/WarnPopup';
import type {
  LockMessageHandlers,
  ManagedLockStore,
} from '@orsel/framework/manage/ManagedLockStore';
import { timeOutIcon } from '@orsel/framework/manage/timeOutIcon';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';
import type { LockSysConfig } from '@orsel/lockchannel/records/LockSysConfig';
import { managedSettings } from '@orsel/lockchannel/SetController';
import { EngineerMode } from './EngineerMode';
import type { NearbyLockParams } from './NearbyLockParams';
import { openPageAfterLogin } from './openPageAfterLogin';

export interface LoginTexts {
  noAnswer: string;
  disconnected: string;
  wrongPassword: string;
  tooManyAttempts: string;
  cancel: string;
  confirm: string;
}

type LeaveConfirmation = Pick<WarnPopupOptions, 'content' | 'canBtnTxt' | 'confirmBtnTxt'>;

const ANSWER_TIMEOUT_MS = 10_000;
const MAX_ATTEMPTS = 5;
const { F8_LOCK_INIT_PWD, LOCK_INPUT_PWD_LENGTH, USE_LOCAL_KEY_TYPE } = CONSTANT;

/**
 * Asks the user for the management password of a connected lock, then opens the next screen. On a new lock,
 * the app first sets the initial password.
 */
export class LockLogin {
  deviceProfile: DeviceProfile | undefined;
  readonly engineerMode: EngineerMode;
  /** True after the next screen or an error was shown. Further messages from the lock are ignored. */
  isFinished = false;
  hasSentCommand = false;

  private params: NearbyLockParams = {};
  /** True if this class no longer has to close the connection. */
  private isConnectionHandedOver = false;
  private stopWaiting = () => {};
  private failedAttempts = 0;
  /** Serial number of the lock whose password is being typed. */
  private promptedLockSn: string | undefined;
  /** The name of this phone on the lock's display. It is a part of the phone's key ID. */
  private phoneMark = '';
  private leaveConfirmation: LeaveConfirmation = {};

  constructor(
    private readonly store: ManagedLockStore,
    private readonly texts: LoginTexts,
  ) {
    this.engineerMode = new EngineerMode(store);
    store.addCleanup(() => this.releaseLock());
  }

  /** For the store's `lockMessageHandlers`. The store also has to call `handleLockInfo`. */
  readonly messageHandlers: LockMessageHandlers = {
    [ble.BLE_P_CMD_ADMIN_SET_PASSWORD_RET]: () => this.promptForPassword(),
    [ble.BLE_P_CMD_PASS_VERIFY_RET]: ({ retCode, keyExit }) => {
      this.stopWaiting();
      if (retCode !== 0) {
        this.offerRetry();
      } else if (!this.isFinished) {
        this.handOverConnection();
        const { deviceProfile, engineerMode } = this;
        const params = { ...this.params, deviceProfile, engineerModeEnable: engineerMode.isOn };
        openPageAfterLogin(this.store, params, keyExit === 1);
      }
    },
    [ble.BLE_P_CMD_EXIT_MNG_MODE_NOTI]: () => {
      if (!this.isFinished) {
        // `endManage` closes the connection, so `releaseLock` has nothing to do.
        this.isConnectionHandedOver = true;
        managedLock().endManage();
        const { pageView } = this.store;
        this.fail({ content: this.texts.disconnected }, () => pageView.goBack());
      }
    },
  };

  /**
   * Call when the screen opens. `leaveConfirmation` is the popup for the back key while the keypad is open.
   */
  start(params: NearbyLockParams, leaveConfirmation: LeaveConfirmation): void {
    this.leaveConfirmation = leaveConfirmation;
    this.params = params;
    this.deviceProfile = params.deviceProfile;
    this.engineerMode.isOn = params.engineerModeEnable ?? false;
    managedLock().selectLockDetail = params.selectLockDetail ?? null;
    const app = appWide();
    this.store.request(app.getCerId(USE_LOCAL_KEY_TYPE.QEV), {
      onSuccess: (certificateId) => {
        this.phoneMark = (certificateId ?? '').slice(12, 16).toUpperCase();
      },
      isBackground: true,
    });
  }

  /** Calls `fail` if the lock doesn't answer in time. */
  send(command: () => Operation<unknown>): void {
    if (this.isFinished) {
      return;
    }
    this.hasSentCommand = true;
    this.stopWaiting();
    const answer = new Promise<void>((resolve) => {
      const cancelTimeout = this.store.runAfter(ANSWER_TIMEOUT_MS, () => this.fail());
      this.stopWaiting = () => {
        cancelTimeout();
        resolve();
      };
    });
    this.store.showLoadingWhile(answer, { onDismiss: this.leave });
    this.store.request(command());
  }

  readLockInfo(): void {
    this.send(() => managedLock().sendGetLockInfoFromLock());
  }

  /** Call when the lock has sent its configuration. `initSet`: false for a new lock without a password. */
  handleLockInfo({ initSet }: LockSysConfig): void {
    if (initSet) {
      this.promptForPassword();
    } else if (F8_LOCK_INIT_PWD) {
      this.send(() => managedSettings().sendSetAdminPwd(F8_LOCK_INIT_PWD));
    } else {
      this.fail();
    }
  }

  /** Shows an error, and calls `leave` when the user confirms it. */
  fail(reason: WarnPopupOptions = { content: this.texts.noAnswer }, leave = this.leave): void {
    if (this.isFinished) {
      return;
    }
    this.isFinished = true;
    this.stopWaiting();
    const { pageView } = this.store;
    pageView.hidenPwdView();
    const popup = { warnIcon: timeOutIcon, confirmBtnTxt: this.texts.confirm, ...reason };
    showPopupAndGoBack(pageView, popup, leave);
  }

  private async promptForPassword(): Promise<void> {
    this.stopWaiting();
    const { store } = this;
    const lockSn = store.lock?.lockSn;
    // The lock may send its configuration again while the user is typing.
    if (!lockSn || this.isFinished || this.promptedLockSn === lockSn) {
      return;
    }
    this.promptedLockSn = lockSn;
    const password = await store.pageView.showEnterManageKeyboard({
      lockSn: `${lockSn.slice(0, 2)}****${lockSn.slice(12)}`.toUpperCase(),
      markStr: this.phoneMark,
      backKeyPopup: this.leaveConfirmation,
    });
    if (this.isFinished || store.isUnmounted || this.promptedLockSn !== lockSn) {
      return;
    }
    this.promptedLockSn = undefined;
    if (password && password.length >= LOCK_INPUT_PWD_LENGTH.DEFAULT) {
      this.send(() => managedLock().sendVerifyManageLockPwd(password));
    } else {
      // The user has closed the keypad, which then returns the digits typed so far.
      this.leave();
    }
  }

  private offerRetry() {
    if (this.isFinished) {
      return;
    }
    const {
      wrongPassword,
      tooManyAttempts,
      cancel: cancelLabel,
      confirm: confirmLabel,
    } = this.texts;
    this.failedAttempts += 1;
    if (this.failedAttempts === MAX_ATTEMPTS) {
      this.fail({ content: tooManyAttempts, warnIcon: undefined });
      return;
    }
    // Not `confirm()`: it also returns false if another popup replaces this one, and then the connection must
    // stay open.
    this.store.pageView.showWarnPopup({
      content: wrongPassword,
      cancelable: false,
      canBtnTxt: cancelLabel,
      canBtnOnPress: this.leave,
      confirmBtnTxt: confirmLabel,
      confirmBtnOnPress: () => this.promptForPassword(),
    });
  }

  /** Ends management mode and returns to the home screen. */
  readonly leave = (): void => {
    this.handOverConnection();
    this.store.exitManage();
  };

  /**
   * Ends the login without closing the connection, which the caller or the next screen has to close from now
   * on.
   */
  handOverConnection(): void {
    this.isFinished = true;
    this.isConnectionHandedOver = true;
    this.stopWaiting();
  }

  releaseLock(): void {
    if (this.isConnectionHandedOver) {
      return;
    }
    if (this.hasSentCommand) {
      managedLock().sendExitManage();
    } else {
      PeripheralBleService.getInstance().closeLink();
    }
  }
}
