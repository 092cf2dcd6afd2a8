import { DomainType } from '@orsel/foundation/constants/DomainType';
import { BaseException } from '@orsel/foundation/errors/BaseException';
import { BaseController } from '@orsel/foundation/results/BaseController';
import { hexUtils } from '@orsel/foundation/utils/hexUtils';
import { serverTime } from '@platform/serverTime';
import { BleConstant as ble } from './BleConstant';
import { type CleaningTimes, cleaningTimesBytes, withCleaningHours } from './records/CleaningTimes';
import { ownHotSpotBytes } from './records/HotSpot';
import { type ShutdownTask, shutdownTaskBytes } from './records/ShutdownTask';
import { sanitizerManagement } from './SanitizerManagement';
import { sendBleData, sendMsg } from './sending';

const POWER_OFF = 1;

/**
 * What the screens ask of the sanitizer that is being managed. An operation succeeds when the command has
 * gone out; without a connection it fails. The sanitizer's answer comes to everybody as a
 * `SanitizerMessage`; stores send and wait with `ask`. Switches are 1 for on and 0 for off, times are
 * whole hours.
 */
export abstract class SanitizerCommandController extends BaseController {
  protected sendCommand(command: number, payload: readonly number[] = [], send = sendMsg) {
    return this.dispatch(() => send(command, payload));
  }

  /** `send` gives false when there is no connection to the cloud's broker. */
  protected dispatch(send: () => Promise<unknown>) {
    return this.run(DomainType.SANITIZER_LOCAL_SEND_MESSAGE_TO_DEVICE, async () => {
      if ((await send()) === false) {
        throw new BaseException(BaseException.SOCKET_ERROR);
      }
      sanitizerManagement.startIdleTimer();
    });
  }

  // What it is and does now

  getDeviceInfo() {
    return this.sendCommand(ble.CMD_GET_SYSTEM_INFO);
  }

  getDeviceVersion() {
    return this.sendCommand(ble.CMD_GET_SYSTEM_VERSION);
  }

  /** Tells whether it takes firmware. Always over Bluetooth. */
  sendGetDeviceMode() {
    return this.sendCommand(ble.CMD_GET_DEVICE_MODE, [], sendBleData);
  }

  /** One of the work modes. */
  setMode(mode: number) {
    return this.sendCommand(ble.CMD_SET_SYSTEM_WORK_MODE, [mode]);
  }

  /** 1 switches it off, 2 on. */
  shutDown(action = POWER_OFF) {
    return this.sendCommand(ble.CMD_SET_SYSTEM_SHUT_DOWN, [action]);
  }

  // Its screen, lamp, voice and clock

  setScreenState(state: number) {
    return this.sendCommand(ble.CMD_SET_SYSTEM_SCREEN_STATE, [state]);
  }

  /** The screen of the table base of L5 models. */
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

  /** `code` is the `Code` of the language in the model's profile. */
  setDeviceLanguage(code: number) {
    return this.sendCommand(ble.CMD_SET_DEVICE_LANGUAGE, [code]);
  }

  /** The time of day where the phone is, whose own clock may be wrong. */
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

  // What it does by itself

  getAutoDisinfectAndAutoCleanTime() {
    return this.sendCommand(ble.CMD_GET_AUTO_DISINFECT_AND_AUTO_CLEAN_TIME);
  }

  /** Disinfects at up to three `hours`, each time for `duration` minutes. */
  setAutoDisinfectAndAutoCleanTime(
    hours: readonly number[],
    duration: number,
    cleanStartHour: number,
    cleanEndHour: number,
  ) {
    return this.sendCommand(
      ble.CMD_SET_AUTO_DISINFECT_AND_AUTO_CLEAN_TIME,
      cleaningTimesBytes(hours, duration, cleanStartHour, cleanEndHour),
    );
  }

  /** For where the disinfections are set elsewhere: `times` are those that the sanitizer has told. */
  setAutoCleanTime(times: CleaningTimes, cleanStartHour: number, cleanEndHour: number) {
    return this.sendCommand(
      ble.CMD_SET_AUTO_DISINFECT_AND_AUTO_CLEAN_TIME,
      withCleaningHours(times, cleanStartHour, cleanEndHour),
    );
  }

  setAutoDisinfectStatus(on: number) {
    return this.sendCommand(ble.CMD_SET_AUTO_DISINFECT_STATUS, [on]);
  }

  getSleepModeTime() {
    return this.sendCommand(ble.CMD_GET_SLEEP_MODE_TIME);
  }

  /** `screen` is 1 when it stays on meanwhile. */
  setSleepModeTime(on: number, startHour: number, endHour: number, screen: number) {
    return this.sendCommand(ble.CMD_SET_SLEEP_MODE_TIME, [on, startHour, endHour, screen]);
  }

  getPowerUpAutoTurnOn() {
    return this.sendCommand(ble.CMD_GET_POWER_UP_AUTO_TURN_ON);
  }

  /** Whether it switches itself on when power returns. It expects the second byte as it is. */
  setPowerUpAutoTurnOn(on: number) {
    return this.sendCommand(ble.CMD_SET_POWER_UP_AUTO_TURN_ON, [on, 2]);
  }

  /** `count` tasks at most, from the position `start` in its list. */
  getAutoShutdownList(start: number, count: number) {
    return this.sendCommand(ble.CMD_GET_SYSTEM_SHUT_DOWN_TIME, [start, count]);
  }

  /** Adds, changes or deletes the task in the slot that it names. */
  setAutoShutdownSetting(task: ShutdownTask) {
    return this.sendCommand(ble.CMD_SET_SYSTEM_SHUT_DOWN_TIME, shutdownTaskBytes(task));
  }

  // The network of its accessory

  /** The answer comes in several messages. */
  getWiFiList() {
    return this.sendCommand(ble.CMD_GET_WIFI_LIST);
  }

  getCurrWiFiInfo() {
    return this.sendCommand(ble.CMD_GET_DEVICE_WIFI_INFO);
  }

  sendNetworkInfo(ssid: string, password: string, authMode: number) {
    return this.sendCommand(ble.CMD_SEND_WIFI_INFO, ownHotSpotBytes(ssid, password, authMode));
  }
}
