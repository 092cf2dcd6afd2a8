import { appWide } from '@orsel/appwide/AppWideController';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { tellAndLeave } from '@orsel/framework/dialogs/showPopupAndGoBack';
import type { WarnPopupOptions } from '@orsel/framework/dialogs/WarnPopup';
import type { LockReactions, ManagedLockStore } from '@orsel/framework/manage/ManagedLockStore';
import { timeOutIcon } from '@orsel/framework/manage/timeOutIcon';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { PeripheralBleService } from '@orsel/lockchannel/PeripheralBleService';
import type { LockSysConfig } from '@orsel/lockchannel/records/LockSysConfig';
import { managedSettings } from '@orsel/lockchannel/SetController';
import { EngineerMode } from './EngineerMode';
import type { LockAtDoor } from './NearbyLock';
import { leadOn } from './openPageAfterLogin';

/** What the user reads. */
export interface DialogueWords {
  /** The lock does not answer. */
  silent: string;
  /** It has left the phone. */
  gone: string;
  wrongPassword: string;
  tooManyPasswords: string;
  cancel: string;
  confirm: string;
}

type LeavingQuestion = Pick<WarnPopupOptions, 'content' | 'canBtnTxt' | 'confirmBtnTxt'>;

/** Milliseconds in which a lock answers. */
const PATIENCE = 10_000;
const MOST_TRIES = 5;
const { F8_LOCK_INIT_PWD, LOCK_INPUT_PWD_LENGTH, USE_LOCAL_KEY_TYPE } = CONSTANT;

/**
 * Has the owner of a lock that the phone has just met prove by its management password that it is theirs,
 * and leads on from there. On the way a new lock gets its first password.
 */
export class PasswordDialogue {
  /** Of the lock's model, as far as it is known. */
  deviceProfile: DeviceProfile | undefined;
  readonly engineerMode: EngineerMode;
  /** It has led on, or the user knows why it can't: what the lock still says changes nothing. */
  isOver = false;
  /** A lock is there, and has been asked something. */
  hasSpoken = false;

  private lock: LockAtDoor = {};
  /** Somebody else sees to the end of the link. */
  private isLinkHandedOn = false;
  private stopWaiting = () => {};
  private wrongPasswords = 0;
  /** The serial of the lock for which the keypad is open. */
  private askedFor: string | undefined;
  /** By which the lock names this phone. */
  private phoneMark = '';
  private leaving: LeavingQuestion = {};

  constructor(
    private readonly store: ManagedLockStore,
    private readonly words: DialogueWords,
  ) {
    this.engineerMode = new EngineerMode(store);
    store.untilUnmount(() => this.freeLock());
  }

  /** For the store's table, which brings the configuration to `meet`. */
  readonly reactions: LockReactions = {
    [ble.BLE_P_CMD_ADMIN_SET_PASSWORD_RET]: () => this.askPassword(),
    [ble.BLE_P_CMD_PASS_VERIFY_RET]: ({ retCode, keyExit }) => {
      this.stopWaiting();
      if (retCode !== 0) {
        this.offerRetry();
      } else if (!this.isOver) {
        this.handOn();
        const { deviceProfile, engineerMode } = this;
        const lock = { ...this.lock, deviceProfile, engineerModeEnable: engineerMode.isOn };
        leadOn(this.store, lock, keyExit === 1);
      }
    },
    [ble.BLE_P_CMD_EXIT_MNG_MODE_NOTI]: () => {
      if (!this.isOver) {
        this.isLinkHandedOn = true;
        managedLock().endManage();
        const { pageView } = this.store;
        this.end({ content: this.words.gone }, () => pageView.goBack());
      }
    },
  };

  /** As the screen opens. `leaving` is what the back key asks while the keypad is there. */
  open(lock: LockAtDoor, leaving: LeavingQuestion): void {
    this.leaving = leaving;
    this.lock = lock;
    this.deviceProfile = lock.deviceProfile;
    this.engineerMode.isOn = lock.engineerModeEnable ?? false;
    managedLock().selectLockDetail = lock.selectLockDetail ?? null;
    const phone = appWide();
    this.store.request(phone.getCerId(USE_LOCAL_KEY_TYPE.QEV), {
      take: (certificate) => {
        this.phoneMark = (certificate ?? '').slice(12, 16).toUpperCase();
      },
      isAsked: false,
    });
  }

  /** Sends a command. A lock that does not answer it in time is left. */
  send(command: () => Operation<unknown>): void {
    if (this.isOver) {
      return;
    }
    this.hasSpoken = true;
    this.stopWaiting();
    const answer = new Promise<void>((resolve) => {
      const callOff = this.store.after(PATIENCE, () => this.end());
      this.stopWaiting = () => {
        callOff();
        resolve();
      };
    });
    this.store.whileLoading(answer, { onLeave: this.leave });
    this.store.request(command());
  }

  askLock(): void {
    this.send(() => managedLock().sendGetLockInfoFromLock());
  }

  /** The lock has told its configuration. */
  meet({ initSet }: LockSysConfig): void {
    if (initSet) {
      this.askPassword();
    } else if (F8_LOCK_INIT_PWD) {
      this.send(() => managedSettings().sendSetAdminPwd(F8_LOCK_INIT_PWD));
    } else {
      this.end();
    }
  }

  /** Tells why nothing more can come of it: the lock is silent, if not told. Only the first reason counts. */
  end(reason: WarnPopupOptions = { content: this.words.silent }, leave = this.leave): void {
    if (this.isOver) {
      return;
    }
    this.isOver = true;
    this.stopWaiting();
    const { pageView } = this.store;
    pageView.hidenPwdView();
    const news = { warnIcon: timeOutIcon, confirmBtnTxt: this.words.confirm, ...reason };
    tellAndLeave(pageView, news, leave);
  }

  private async askPassword(): Promise<void> {
    this.stopWaiting();
    const { store } = this;
    const lockSn = store.lock?.lockSn;
    // A lock may tell its configuration again while the user types.
    if (!lockSn || this.isOver || this.askedFor === lockSn) {
      return;
    }
    this.askedFor = lockSn;
    const password = await store.pageView.showEnterManageKeyboard({
      lockSn: `${lockSn.slice(0, 2)}****${lockSn.slice(12)}`.toUpperCase(),
      markStr: this.phoneMark,
      leaving: this.leaving,
    });
    if (this.isOver || store.hasEnded || this.askedFor !== lockSn) {
      return;
    }
    this.askedFor = undefined;
    if (password && password.length >= LOCK_INPUT_PWD_LENGTH.DEFAULT) {
      this.send(() => managedLock().sendVerifyManageLockPwd(password));
    } else {
      this.leave();
    }
  }

  private offerRetry() {
    if (this.isOver) {
      return;
    }
    const { wrongPassword, tooManyPasswords, cancel, confirm } = this.words;
    this.wrongPasswords += 1;
    if (this.wrongPasswords === MOST_TRIES) {
      this.end({ content: tooManyPasswords, warnIcon: undefined });
      return;
    }
    // What the lock or the phone has to say may take its place, and is no answer.
    this.store.pageView.showWarnPopup({
      content: wrongPassword,
      cancelable: false,
      canBtnTxt: cancel,
      canBtnOnPress: this.leave,
      confirmBtnTxt: confirm,
      confirmBtnOnPress: () => this.askPassword(),
    });
  }

  /** The user doesn't want to go on with this lock. */
  readonly leave = (): void => {
    this.handOn();
    this.store.exitManage();
  };

  /** The link stays as it is: the next screen goes on with it. */
  handOn(): void {
    this.isOver = true;
    this.isLinkHandedOn = true;
    this.stopWaiting();
  }

  /** Whoever goes away on the way leaves the phone as it was, and the lock to others. */
  freeLock(): void {
    if (this.isLinkHandedOn) {
      return;
    }
    if (this.hasSpoken) {
      managedLock().sendExitManage();
    } else {
      PeripheralBleService.getInstance().closeLink();
    }
  }
}
