import { DomainType } from '@orsel/foundation/constants/DomainType';
import { BaseException } from '@orsel/foundation/errors/BaseException';
import { BaseController } from '@orsel/foundation/results/BaseController';
import { hexUtils } from '@orsel/foundation/utils/hexUtils';
import { serverTime } from '@platform/serverTime';
import { BleConstant as ble } from './BleConstant';
import {
  type CleaningTimes,
  encodeCleaningTimes,
  encodeWithNewCleaningHours,
} from './records/CleaningTimes';
import { encodeShutdownTask, type ShutdownTask } from './records/ShutdownTask';
import { encodeNetworkCredentials } from './records/wifiNetworks';
import { sanitizerManagement } from './SanitizerManagement';
import { sendBleData, sendMsg } from './sending';

const POWER_OFF = 1;

/**
 * Commands to the managed sanitizer. An operation succeeds when the command has been sent. The answer arrives
 * as an event with a `SanitizerMessage`; stores wait for it with `sendCommand` of `ManagedSanitizerStore`.
 * The parameter `on` is 1 for on and 0 for off.
 */
export abstract class SanitizerCommandController extends BaseController {
  protected sendCommand(command: number, payload: readonly number[] = [], send = sendMsg) {
    return this.dispatch(() => send(command, payload));
  }

  /** `send` resolves to false if nothing could be sent. Any other value means success. */
  protected dispatch(send: () => Promise<unknown>) {
    return this.run(DomainType.SANITIZER_LOCAL_SEND_MESSAGE_TO_DEVICE, async () => {
      if ((await send()) === false) {
        throw new BaseException(BaseException.SOCKET_ERROR);
      }
      sanitizerManagement.startIdleTimer();
    });
  }

  // Status, mode and power

  /** Requests the status: mode, battery, air quality and so on. */
  getDeviceInfo() {
    return this.sendCommand(ble.CMD_GET_SYSTEM_INFO);
  }

  getDeviceVersion() {
    return this.sendCommand(ble.CMD_GET_SYSTEM_VERSION);
  }

  /** Asks whether the sanitizer is in upgrade mode. */
  sendGetDeviceMode() {
    return this.sendCommand(ble.CMD_GET_DEVICE_MODE, [], sendBleData);
  }

  /** `mode` is one of the `DEVICE_WORK_MODE_…` or `DEVICE_L5_WORK_MODE_…` constants. */
  setMode(mode: number) {
    return this.sendCommand(ble.CMD_SET_SYSTEM_WORK_MODE, [mode]);
  }

  /** 1 turns the sanitizer off, 2 turns it on. */
  shutDown(action = POWER_OFF) {
    return this.sendCommand(ble.CMD_SET_SYSTEM_SHUT_DOWN, [action]);
  }

  // Screen, lamp, voice, language and clock

  setScreenState(on: number) {
    return this.sendCommand(ble.CMD_SET_SYSTEM_SCREEN_STATE, [on]);
  }

  /** The screen in the table base of L5 models: 1 turns it off, 2 turns it on. */
  setL5TableScreenState(value: number) {
    return this.sendCommand(ble.CMD_SET_L5_TABLE_SCREEN_STATE, [value]);
  }

  setWorkIndicatingLampState(on: number) {
    return this.sendCommand(ble.CMD_SET_SYSTEM_WORK_INDICATING_LAMP_STATE, [on]);
  }

  setDoNotDisturbEnabled(on: number) {
    return this.sendCommand(ble.CMD_SET_NO_DISTURB_MODE, [on]);
  }

  setVoiceAssistantState(on: number) {
    return this.sendCommand(ble.CMD_SET_VOICE_ASSISTANT_STATUS, [on]);
  }

  /** `code` is the `Code` of a `DeviceLanguage`. */
  setDeviceLanguage(code: number) {
    return this.sendCommand(ble.CMD_SET_DEVICE_LANGUAGE, [code]);
  }

  /** Sends the server's time in the phone's time zone, because the phone's clock may be wrong. */
  setDeviceTime() {
    const now = new Date(serverTime());
    return this.sendCommand(ble.CMD_SYNC_TIME_STAMP_TO_DEVICE, [
      ...hexUtils.Int2Bytes(now.getFullYear(), 2),
      now.getMonth() + 1,
      now.getDate(),
      now.getHours(),
      now.getMinutes(),
      now.getSeconds(),
    ]);
  }

  // Automatic cleaning, disinfection and power

  getAutoDisinfectAndAutoCleanTime() {
    return this.sendCommand(ble.CMD_GET_AUTO_DISINFECT_AND_AUTO_CLEAN_TIME);
  }

  /** Schedules one to three daily disinfections, which begin at `hours` and last `duration` minutes. */
  setAutoDisinfectAndAutoCleanTime(
    hours: readonly number[],
    duration: number,
    cleanStartHour: number,
    cleanEndHour: number,
  ) {
    return this.sendCommand(
      ble.CMD_SET_AUTO_DISINFECT_AND_AUTO_CLEAN_TIME,
      encodeCleaningTimes(hours, duration, cleanStartHour, cleanEndHour),
    );
  }

  /**
   * Changes only the cleaning hours. The command overwrites the disinfections too, so `times` must be the
   * sanitizer's current settings.
   */
  setAutoCleanTime(times: CleaningTimes, cleanStartHour: number, cleanEndHour: number) {
    return this.sendCommand(
      ble.CMD_SET_AUTO_DISINFECT_AND_AUTO_CLEAN_TIME,
      encodeWithNewCleaningHours(times, cleanStartHour, cleanEndHour),
    );
  }

  setAutoDisinfectStatus(on: number) {
    return this.sendCommand(ble.CMD_SET_AUTO_DISINFECT_STATUS, [on]);
  }

  getSleepModeTime() {
    return this.sendCommand(ble.CMD_GET_SLEEP_MODE_TIME);
  }

  /** Sets the daily do-not-disturb hours. `screen`: 1 keeps the screen on during these hours. */
  setSleepModeTime(on: number, startHour: number, endHour: number, screen: number) {
    return this.sendCommand(ble.CMD_SET_SLEEP_MODE_TIME, [on, startHour, endHour, screen]);
  }

  /** Asks whether the sanitizer turns on when its power supply returns. */
  getPowerUpAutoTurnOn() {
    return this.sendCommand(ble.CMD_GET_POWER_UP_AUTO_TURN_ON);
  }

  /**
   * Sets whether the sanitizer turns on when its power supply returns. The sanitizer expects a second byte,
   * which is always 2.
   */
  setPowerUpAutoTurnOn(on: number) {
    return this.sendCommand(ble.CMD_SET_POWER_UP_AUTO_TURN_ON, [on, 2]);
  }

  /** Requests the scheduled tasks, which turn the sanitizer off or on. */
  getAutoShutdownList(start: number, count: number) {
    return this.sendCommand(ble.CMD_GET_SYSTEM_SHUT_DOWN_TIME, [start, count]);
  }

  /** Adds, changes or deletes the task in the slot `task.index`. */
  setAutoShutdownSetting(task: ShutdownTask) {
    return this.sendCommand(ble.CMD_SET_SYSTEM_SHUT_DOWN_TIME, encodeShutdownTask(task));
  }

  // Wi-Fi of the accessory

  /** The answer is split into several messages. */
  getWiFiList() {
    return this.sendCommand(ble.CMD_GET_WIFI_LIST);
  }

  getCurrWiFiInfo() {
    return this.sendCommand(ble.CMD_GET_DEVICE_WIFI_INFO);
  }

  /** `authMode` is the one in `AvailableNetwork`. */
  sendNetworkInfo(ssid: string, password: string, authMode: number) {
    return this.sendCommand(
      ble.CMD_SEND_WIFI_INFO,
      encodeNetworkCredentials(ssid, password, authMode),
    );
  }
}
