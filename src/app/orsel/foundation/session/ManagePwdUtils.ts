import { currentUserSettings } from '../storage/currentUserSettings';
import { onSignOut } from './signOutCallbacks';

/** The longest pause between two touches after which the passwords still count as fresh. */
const EXPIRE_TIME_INTERVAL = 600_000;

/**
 * The management passwords that the user has typed, by device id, so that the platform's pages need
 * not ask again and again. They live in memory only and go with the account.
 */
export class ManagePwdUtils {
  private static instance?: ManagePwdUtils;

  private readonly dataMap = new Map<string, string>();
  private cachePwdEnable = false;
  private lastPressTime = 0;

  static getInstance(): ManagePwdUtils {
    if (!ManagePwdUtils.instance) {
      ManagePwdUtils.instance = new ManagePwdUtils();
      onSignOut(() => {
        ManagePwdUtils.instance = undefined;
      });
    }
    return ManagePwdUtils.instance;
  }

  setManagePwdData(deviceId: string, password: string): void {
    this.dataMap.set(deviceId, password);
    this.cachePwdEnable = true;
  }

  /** Fresh or not; empty when there is none. */
  getManagePwd(deviceId: string): string {
    return this.dataMap.get(deviceId) || '';
  }

  /** Whether the passwords are fresh. */
  getCachePwdEnable(): boolean {
    return this.cachePwdEnable;
  }

  /** For every touch, in milliseconds. */
  setLastPressTime(time: number): void {
    if (time - this.lastPressTime > EXPIRE_TIME_INTERVAL) {
      this.cachePwdEnable = false;
    }
    this.lastPressTime = time;
  }

  /** What the pages have agreed with the user; 0 is never to keep a password. */
  setPwdFreeEnable(value: unknown): void {
    currentUserSettings().setPwdFreeEnable(value);
    if (value === 0) {
      this.dataMap.clear();
    }
  }

  getPwdFreeEnable() {
    return currentUserSettings().getPwdFreeEnable();
  }
}
