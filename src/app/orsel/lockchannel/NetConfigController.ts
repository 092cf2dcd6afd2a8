import { D1_API } from '@orsel/cloud/api/D1_API';
import { D1_CONFIG_NET_API } from '@orsel/cloud/api/D1_CONFIG_NET_API';
import type { NetConfigStartInfo } from '@orsel/cloud/api/responses/d1';
import { SystemManager } from '@orsel/cloud/bridges/SystemManager';
import { WifiManager } from '@orsel/cloud/bridges/WifiManager';
import { isUnanswered } from '@orsel/cloud/rest/requestFailures';
import { connections } from '@orsel/foundation/constants/connections';
import { DomainType } from '@orsel/foundation/constants/DomainType';
import { EventType } from '@orsel/foundation/constants/EventType';
import { DBUtils } from '@orsel/foundation/database/DBUtils';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { Log_W } from '@orsel/foundation/log/Log';
import { BaseController } from '@orsel/foundation/results/BaseController';
import { Config } from '@orsel/foundation/session/Config';
import { onNextSignOut } from '@orsel/foundation/session/signOutCallbacks';
import { settings } from '@orsel/foundation/settings';
import { currentUserSettings } from '@orsel/foundation/storage/currentUserSettings';
import { saveLockTimeZone } from '@orsel/foundation/storage/lockTimeZone';
import { CommonUtils } from '@orsel/foundation/utils/CommonUtils';
import { uniqWifi } from '@orsel/foundation/utils/StringUtils';
import { createDeviceKeys, type DeviceKeys } from './netconfig/DeviceKeys';
import { isRejectedByLock, isRetryable } from './netconfig/failures';
import { saveKeys } from './netconfig/saveKeys';
import { UnsavedKeys } from './netconfig/UnsavedKeys';

/** The home Wi-Fi that the user chose for the lock. */
export interface NetInfo {
  SSID: string;
  /** 0 if the network is open, or if its mode is unknown. */
  authMode: number;
  pwd?: string;
}

/** `lockInfo.status` of a lock without keys. */
const NO_KEYS = 0;

const resetController = () => NetConfigController.setInstanceNull();

/**
 * Connects a D1 lock to the home Wi-Fi. The phone joins the lock's hotspot and sends the keys and the Wi-Fi
 * password. When the lock is online, the phone saves the keys in the cloud.
 */
export class NetConfigController extends BaseController {
  /** ID of this "set network" task, known to both the lock and the cloud. */
  setNetworkTaskId = '';
  /** The lock's last answer to CONFIG_NET_START. */
  lockInfo: NetConfigStartInfo | undefined;
  /** The keys that were created for the lock. */
  private netConfigDeviceData: DeviceKeys | undefined;
  /** Serial number of the lock that received the keys. Another lock needs new ones. */
  private keysSentTo = '';
  private readonly unsavedKeys = new UnsavedKeys();
  private readonly wifi = new WifiManager();
  private readonly unsubscribe: () => void;

  constructor() {
    super();
    onNextSignOut(resetController);
    this.unsubscribe = this.wifi.addListener('onWifiChangeState', ({ state }) =>
      AppEventBus.emit(EventType.EVENT_TYPE_ON_WIFI_CHANGE_STATE, state),
    );
  }

  /** True if the lock still needs its keys and an unlock password. */
  get lockHasNoKeys(): boolean {
    return this.lockInfo?.status === NO_KEYS;
  }

  /** Prepares the setup of the next lock: requests a task ID and creates the keys. */
  createNetConfigDeviceKey() {
    return this.run(DomainType.NET_CONFIG_CREATE_KEY, async () => {
      this.setNetworkTaskId = (await D1_API.GET_CONFIG_NET_TASK_ID()).data;
      // Creates new keys if the previous ones were sent to a lock, because each lock needs its own.
      if (!this.netConfigDeviceData || this.keysSentTo) {
        this.netConfigDeviceData = await createDeviceKeys((authKey, userKey) =>
          this.buildLicenseRequest(authKey, userKey),
        );
        this.keysSentTo = '';
      }
    });
  }

  /**
   * Returns false instead of an error if the lock can't be reached, because the caller polls until the phone
   * has joined the lock's hotspot.
   */
  checkNetConfigCommunication() {
    return this.run(DomainType.NET_CONFIG_CHECK_NET_CONFIG_COMMUNICATION, async () => {
      try {
        const { setNetworkTaskId } = this;
        const { data } = await D1_CONFIG_NET_API.CONFIG_NET_START({ setNetworkTaskId });
        if (typeof data?.lockSn !== 'string') {
          return false;
        }
        if (data.status === NO_KEYS) {
          // Deletes the lock's stored keys, if there are any: they are void, because the lock was reset.
          await this.unsavedKeys.put(data.lockSn, undefined);
        }
        this.lockInfo = data;
        // The phone is near the lock, so both are in the same time zone.
        saveLockTimeZone(data.lockSn);
        return data;
      } catch (error) {
        Log_W("The lock doesn't answer yet", error);
        return false;
      }
    });
  }

  /** Networks that the lock sees, without the hotspots of other locks. */
  getWifiListByLock() {
    return this.run(DomainType.NET_CONFIG_GET_LOCK_WIFI_LIST, async () => {
      const { data } = await D1_CONFIG_NET_API.CONFIG_GET_WIFI_LIST();
      return uniqWifi(data).filter(
        ({ SSID }) => !SSID.trim().startsWith(connections.NET_CONFIG_PARAM.SOFT_AP_SSID),
      );
    });
  }

  /** Returns 0, or ERROR_NET_CONFIG_PWD_ERROR if the network rejects the password. */
  sendKeyInfoAndNetInfo(netInfo: NetInfo, unlockPwd?: string) {
    return this.run(DomainType.NET_CONFIG_SET_AUTH_KEY_INFO_AND_NET_INFO, async () => {
      if (this.lockInfo && this.lockHasNoKeys) {
        await this.sendKeys(this.lockInfo, unlockPwd || settings.defaultUnlockPassword);
      }
      const { authMode, SSID, pwd = '' } = netInfo;
      const answer = await D1_CONFIG_NET_API.CONFIG_NET_SET_NET_INFO({ authMode, SSID, PWD: pwd });
      return answer.code;
    });
  }

  private async sendKeys({ lockSn }: NetConfigStartInfo, unlockPwd: string) {
    const { netConfigDeviceData } = this;
    if (!netConfigDeviceData || (this.keysSentTo && this.keysSentTo !== lockSn)) {
      throw new Error('There are no keys for this lock');
    }
    if (!unlockPwd) {
      throw new Error('There is no password for remote unlocking');
    }
    const { totpKey, aesKey, ...keys } = netConfigDeviceData;
    // Stored first, because the lock may accept the keys even if its answer is lost.
    await this.unsavedKeys.put(lockSn, keys);
    this.keysSentTo = lockSn;
    try {
      await D1_CONFIG_NET_API.CONFIG_NET_SET_KEY_INFO({
        unlockAESKey: aesKey,
        TOTPKey: totpKey,
        uid: Config.getInstance().getUserId(),
        unlockPwd,
      });
    } catch (error) {
      if (isRejectedByLock(error)) {
        // Deletes the stored keys.
        await this.unsavedKeys.put(lockSn, undefined);
      }
      throw error;
    }
  }

  /** Ends the setup on the lock. `type`: 0 done, 1 cancelled. */
  sendNetConfigEnd(type = 0) {
    return this.run(DomainType.NET_CONFIG_SEND_NETCONFIG_END, async () => {
      try {
        await D1_CONFIG_NET_API.CONFIG_NET_END({ type });
        if (type !== 0) {
          // The next setup creates new keys.
          this.netConfigDeviceData = undefined;
        }
      } catch (error) {
        // No answer: the phone has already left the lock's hotspot.
        if (!isUnanswered(error)) {
          throw error;
        }
      }
    });
  }

  /**
   * Returns "saved" if the lock is already in the account, otherwise a `NET_CONFIG_STATUS`. If the phone
   * can't reach the cloud, the status is INIT.
   */
  getNetConfigStatus() {
    return this.run(DomainType.NET_CONFIG_GET_NET_CONFIG_STATUS, async () => {
      const { lockInfo, setNetworkTaskId } = this;
      try {
        if (lockInfo && (await this.isSaved(lockInfo))) {
          this.netConfigDeviceData = undefined;
          return 'saved' as const;
        }
        return (await D1_API.CHECK_CONFIG_NET_STATUS({ setNetworkTaskId })).data;
      } catch (error) {
        if (isUnanswered(error)) {
          return connections.NET_CONFIG_STATUS.INIT;
        }
        throw error;
      }
    });
  }

  /**
   * True if the lock is already in this account. A lock with keys may belong to another user, so this also
   * checks the account's lock list.
   */
  private async isSaved({ status, lockSn }: NetConfigStartInfo): Promise<boolean> {
    if (status === NO_KEYS || (await this.unsavedKeys.find(lockSn))) {
      return false;
    }
    const { data } = await D1_API.GET_LOCK_LIST();
    return data?.some((lock) => CommonUtils.equals(lock.lockSn, lockSn)) ?? false;
  }

  /**
   * Saves the lock's keys in the cloud. Call this after `getNetConfigStatus` has returned SUCCESS. Returns
   * INIT after a temporary failure, so that the caller can try again.
   */
  saveLockKey() {
    return this.run(DomainType.NET_CONFIG_SAVE_LOCK_KEY, async () => {
      const lockSn = this.lockInfo?.lockSn ?? '';
      try {
        await saveKeys(this.unsavedKeys, lockSn);
      } catch (error) {
        if (isRetryable(error)) {
          return connections.NET_CONFIG_STATUS.INIT;
        }
        throw error;
      }
      this.netConfigDeviceData = undefined;
      // Temporary passwords that were created with the previous keys are void.
      await DBUtils.getTempPwdHelper().delete(lockSn);
      currentUserSettings().setCurrentLockSn(lockSn);
      return 'saved' as const;
    });
  }

  // Phone settings

  /** True if the phone's Wi-Fi is turned on. */
  wifiIsAvailable() {
    return this.run(DomainType.NET_CONFIG_WIFI_IS_AVAILABLE, this.wifi.wifiIsAvailable);
  }

  openSystemWifiView() {
    return this.run(DomainType.NET_CONFIG_OPEN_SYSTEM_WIFI_VIEW, this.wifi.startSystemWifiView);
  }

  openAppSettingView() {
    new SystemManager().openAppSettingView();
  }

  protected override dispose() {
    this.unsubscribe();
  }
}

export const lockSetup = () => NetConfigController.getInstance();
