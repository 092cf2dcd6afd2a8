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
import type { NearbyLock } from './NearbyLock';
import { openPageAfterLogin } from './openPageAfterLogin';

/** What the user reads. */
export interface LoginTexts {
  /** The lock does not answer. */
  noAnswer: string;
  /** It has left the phone. */
  disconnected: string;
  wrongPassword: string;
  tooManyPasswords: string;
  cancel: string;
  confirm: string;
}

type LeaveConfirmation = Pick<WarnPopupOptions, 'content' | 'canBtnTxt' | 'confirmBtnTxt'>;

/** Milliseconds in which a lock answers. */
const ANSWER_TIMEOUT_MS = 10_000;
const MAX_ATTEMPTS = 5;
const { F8_LOCK_INIT_PWD, LOCK_INPUT_PWD_LENGTH, USE_LOCAL_KEY_TYPE } = CONSTANT;

/**
 * Has the owner of a lock that the phone has just met prove by its management password that it is theirs,
 * and leads on from there. On the way a new lock gets its first password.
 */
export class LockLogin {
  /** Of the lock's model, as far as it is known. */
  deviceProfile: DeviceProfile | undefined;
  readonly engineerMode: EngineerMode;
  /** It has led on, or the user knows why it can't: what the lock still says changes nothing. */
  isFinished = false;
  /** A lock is there, and has been asked something. */
  hasSentCommand = false;

  private lock: NearbyLock = {};
  /** Somebody else sees to the end of the link. */
  private isConnectionHandedOver = false;
  private stopWaiting = () => {};
  private wrongPasswords = 0;
  /** The serial of the lock for which the keypad is open. */
  private promptedLockSn: string | undefined;
  /** By which the lock names this phone. */
  private phoneMark = '';
  private leaveConfirmation: LeaveConfirmation = {};

  constructor(
    private readonly store: ManagedLockStore,
    private readonly texts: LoginTexts,
  ) {
    this.engineerMode = new EngineerMode(store);
    store.untilUnmount(() => this.releaseLock());
  }

  /** For the store's table, which brings the configuration to `meet`. */
  readonly messageHandlers: LockMessageHandlers = {
    [ble.BLE_P_CMD_ADMIN_SET_PASSWORD_RET]: () => this.promptForPassword(),
    [ble.BLE_P_CMD_PASS_VERIFY_RET]: ({ retCode, keyExit }) => {
      this.stopWaiting();
      if (retCode !== 0) {
        this.offerRetry();
      } else if (!this.isFinished) {
        this.handOverConnection();
        const { deviceProfile, engineerMode } = this;
        const lock = { ...this.lock, deviceProfile, engineerModeEnable: engineerMode.isOn };
        openPageAfterLogin(this.store, lock, keyExit === 1);
      }
    },
    [ble.BLE_P_CMD_EXIT_MNG_MODE_NOTI]: () => {
      if (!this.isFinished) {
        this.isConnectionHandedOver = true;
        managedLock().endManage();
        const { pageView } = this.store;
        this.fail({ content: this.texts.disconnected }, () => pageView.goBack());
      }
    },
  };

  /** As the screen opens. `leaving` is what the back key asks while the keypad is there. */
  start(lock: NearbyLock, leaveConfirmation: LeaveConfirmation): void {
    this.leaveConfirmation = leaveConfirmation;
    this.lock = lock;
    this.deviceProfile = lock.deviceProfile;
    this.engineerMode.isOn = lock.engineerModeEnable ?? false;
    managedLock().selectLockDetail = lock.selectLockDetail ?? null;
    const phone = appWide();
    this.store.request(phone.getCerId(USE_LOCAL_KEY_TYPE.QEV), {
      onSuccess: (certificate) => {
        this.phoneMark = (certificate ?? '').slice(12, 16).toUpperCase();
      },
      isUserInitiated: false,
    });
  }

  /** Sends a command. A lock that does not answer it in time is left. */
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

  /** The lock has told its configuration. */
  handleLockInfo({ initSet }: LockSysConfig): void {
    if (initSet) {
      this.promptForPassword();
    } else if (F8_LOCK_INIT_PWD) {
      this.send(() => managedSettings().sendSetAdminPwd(F8_LOCK_INIT_PWD));
    } else {
      this.fail();
    }
  }

  /** Tells why nothing more can come of it: the lock is silent, if not told. Only the first reason counts. */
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
    // A lock may tell its configuration again while the user types.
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
      this.leave();
    }
  }

  private offerRetry() {
    if (this.isFinished) {
      return;
    }
    const { wrongPassword, tooManyPasswords, cancel, confirm } = this.texts;
    this.wrongPasswords += 1;
    if (this.wrongPasswords === MAX_ATTEMPTS) {
      this.fail({ content: tooManyPasswords, warnIcon: undefined });
      return;
    }
    // What the lock or the phone has to say may take its place, and is no answer.
    this.store.pageView.showWarnPopup({
      content: wrongPassword,
      cancelable: false,
      canBtnTxt: cancel,
      canBtnOnPress: this.leave,
      confirmBtnTxt: confirm,
      confirmBtnOnPress: () => this.promptForPassword(),
    });
  }

  /** The user doesn't want to go on with this lock. */
  readonly leave = (): void => {
    this.handOverConnection();
    this.store.exitManage();
  };

  /** The link stays as it is: the next screen goes on with it. */
  handOverConnection(): void {
    this.isFinished = true;
    this.isConnectionHandedOver = true;
    this.stopWaiting();
  }

  /** Whoever goes away on the way leaves the phone as it was, and the lock to others. */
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
