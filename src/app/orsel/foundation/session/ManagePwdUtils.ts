import { currentUserSettings } from '../storage/currentUserSettings';
import { onNextSignOut } from './signOutCallbacks';

/** Passwords expire after this many milliseconds without a touch. */
const EXPIRE_TIME_INTERVAL = 600_000;

/**
 * Caches the management passwords that the user has typed, by device ID, so that web pages needn't prompt for
 * them again. Kept in memory until sign-out.
 */
export class ManagePwdUtils {
  private static instance?: ManagePwdUtils;

  private readonly dataMap = new Map<string, string>();
  private cachePwdEnable = false;
  private lastPressTime = 0;

  static getInstance(): ManagePwdUtils {
    if (!ManagePwdUtils.instance) {
      ManagePwdUtils.instance = new ManagePwdUtils();
      onNextSignOut(() => {
        ManagePwdUtils.instance = undefined;
      });
    }
    return ManagePwdUtils.instance;
  }

  setManagePwdData(deviceId: string, password: string): void {
    if (!this.cachePwdEnable) {
      // There is one flag for all devices, so the expired passwords would become valid again.
      this.dataMap.clear();
    }
    this.dataMap.set(deviceId, password);
    this.cachePwdEnable = true;
  }

  /** Also returns expired passwords: web pages check `getCachePwdEnable` first. */
  getManagePwd(deviceId: string): string {
    return this.dataMap.get(deviceId) || '';
  }

  /** True after the user has typed a password, until the cached passwords expire. */
  getCachePwdEnable(): boolean {
    return this.cachePwdEnable;
  }

  /** Called on every touch, with the current time in milliseconds. */
  setLastPressTime(time: number): void {
    if (time - this.lastPressTime > EXPIRE_TIME_INTERVAL) {
      this.cachePwdEnable = false;
    }
    this.lastPressTime = time;
  }

  /** Stores whether web pages may use the cached passwords instead of a prompt. 0 means no. */
  setPwdFreeEnable(value: unknown): void {
    currentUserSettings().setPwdFreeEnable(value);
    if (value === 0) {
      this.dataMap.clear();
    }
  }

  /** Whether web pages may use the cached passwords instead of a prompt. 0 means no. */
  getPwdFreeEnable() {
    return currentUserSettings().getPwdFreeEnable();
  }
}
