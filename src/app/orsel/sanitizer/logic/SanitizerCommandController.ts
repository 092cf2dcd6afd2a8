import { DomainType } from '@orsel/foundation/constants/DomainType';
import { BaseController } from '@orsel/foundation/results/BaseController';
import type { Receiver } from '@orsel/foundation/results/Receiver';
import { hexUtils } from '@orsel/foundation/utils/hexUtils';
import { BleConstant as ble } from './BleConstant';
import { cleaningTimesBytes } from './records/CleaningTimes';
import { ownHotSpotBytes } from './records/HotSpot';
import { type ShutdownTask, shutdownTaskBytes } from './records/ShutdownTask';
import { sendBleData, sendMsg } from './sending';
import { checkPowerOffTimeIsConflict, checkPowerOnTimeIsConflict } from './taskConflicts';

const POWER_OFF = 1;

/**
 * What the screens ask of the sanitizer that is being managed. Each operation reports only whether
 * the command went out: false without a connection to the cloud. The sanitizer's answer comes to
 * everybody as a `SanitizerMessage`. Switches are 1 for on and 0 for off, times are whole hours.
 */
export abstract class SanitizerCommandController extends BaseController {
  protected command(
    to: Receiver,
    command: number,
    payload: readonly number[] = [],
    send = sendMsg,
  ) {
    return this.report(DomainType.SANITIZER_LOCAL_SEND_MESSAGE_TO_DEVICE, to, () =>
      send(command, payload),
    );
  }

  // What it is and does now

  getDeviceInfo(to: Receiver) {
    return this.command(to, ble.CMD_GET_SYSTEM_INFO);
  }

  getDeviceVersion(to: Receiver) {
    return this.command(to, ble.CMD_GET_SYSTEM_VERSION);
  }

  /** Tells whether it takes firmware. Always over Bluetooth. */
  sendGetDeviceMode(to: Receiver) {
    return this.command(to, ble.CMD_GET_DEVICE_MODE, [], sendBleData);
  }

  /** One of the work modes. */
  setMode(to: Receiver, mode: number) {
    return this.command(to, ble.CMD_SET_SYSTEM_WORK_MODE, [mode]);
  }

  /** 1 switches it off, 2 on. */
  shutDown(to: Receiver, action = POWER_OFF) {
    return this.command(to, ble.CMD_SET_SYSTEM_SHUT_DOWN, [action]);
  }

  // Its screen, lamp, voice and clock

  setScreenState(to: Receiver, state: number) {
    return this.command(to, ble.CMD_SET_SYSTEM_SCREEN_STATE, [state]);
  }

  /** The screen of the table base of L5 models. */
  setL5TableScreenState(to: Receiver, value: number) {
    return this.command(to, ble.CMD_SET_L5_TABLE_SCREEN_STATE, [value]);
  }

  setWorkIndicatingLampState(to: Receiver, on: number) {
    return this.command(to, ble.CMD_SET_SYSTEM_WORK_INDICATING_LAMP_STATE, [on]);
  }

  setDoNotDisturbEnabled(to: Receiver, on: number) {
    return this.command(to, ble.CMD_SET_NO_DISTURB_MODE, [on]);
  }

  setVoiceAssistantState(to: Receiver, on: number) {
    return this.command(to, ble.CMD_SET_VOICE_ASSISTANT_STATUS, [on]);
  }

  /** `code` is the `Code` of the language in the model's profile. */
  setDeviceLanguage(to: Receiver, code: number) {
    return this.command(to, ble.CMD_SET_DEVICE_LANGUAGE, [code]);
  }

  /** Sets its clock by the phone's. */
  setDeviceTime(to: Receiver) {
    const now = new Date();
    return this.command(to, ble.CMD_SYNC_TIME_STAMP_TO_DEVICE, [
      ...hexUtils.Int2Bytes(now.getFullYear(), 2),
      now.getMonth() + 1,
      now.getDate(),
      now.getHours(),
      now.getMinutes(),
      now.getSeconds(),
    ]);
  }

  // What it does by itself

  getAutoDisinfectAndAutoCleanTime(to: Receiver) {
    return this.command(to, ble.CMD_GET_AUTO_DISINFECT_AND_AUTO_CLEAN_TIME);
  }

  /** Disinfects at up to three `hours`, each time for `duration` minutes. */
  setAutoDisinfectAndAutoCleanTime(
    to: Receiver,
    hours: readonly number[],
    duration: number,
    cleanStartHour: number,
    cleanEndHour: number,
  ) {
    return this.command(
      to,
      ble.CMD_SET_AUTO_DISINFECT_AND_AUTO_CLEAN_TIME,
      cleaningTimesBytes(hours, duration, cleanStartHour, cleanEndHour),
    );
  }

  setAutoDisinfectStatus(to: Receiver, on: number) {
    return this.command(to, ble.CMD_SET_AUTO_DISINFECT_STATUS, [on]);
  }

  getSleepModeTime(to: Receiver) {
    return this.command(to, ble.CMD_GET_SLEEP_MODE_TIME);
  }

  /** `screen` is 1 when it stays on meanwhile. */
  setSleepModeTime(to: Receiver, on: number, startHour: number, endHour: number, screen: number) {
    return this.command(to, ble.CMD_SET_SLEEP_MODE_TIME, [on, startHour, endHour, screen]);
  }

  getPowerUpAutoTurnOn(to: Receiver) {
    return this.command(to, ble.CMD_GET_POWER_UP_AUTO_TURN_ON);
  }

  /** Whether it switches itself on when power returns. It expects the second byte as it is. */
  setPowerUpAutoTurnOn(to: Receiver, on: number) {
    return this.command(to, ble.CMD_SET_POWER_UP_AUTO_TURN_ON, [on, 2]);
  }

  /** `count` tasks at most, from the position `start` in its list. */
  getAutoShutdownList(to: Receiver, start: number, count: number) {
    return this.command(to, ble.CMD_GET_SYSTEM_SHUT_DOWN_TIME, [start, count]);
  }

  /** Adds, changes or deletes the task in the slot that it names. */
  setAutoShutdownSetting(to: Receiver, task: ShutdownTask) {
    return this.command(to, ble.CMD_SET_SYSTEM_SHUT_DOWN_TIME, shutdownTaskBytes(task));
  }

  readonly checkPowerOnTimeIsConflict = checkPowerOnTimeIsConflict;
  readonly checkPowerOffTimeIsConflict = checkPowerOffTimeIsConflict;

  // The network of its accessory

  /** The answer comes in several messages. */
  getWiFiList(to: Receiver) {
    return this.command(to, ble.CMD_GET_WIFI_LIST);
  }

  getCurrWiFiInfo(to: Receiver) {
    return this.command(to, ble.CMD_GET_DEVICE_WIFI_INFO);
  }

  sendNetworkInfo(to: Receiver, ssid: string, password: string, authMode: number) {
    return this.command(to, ble.CMD_SEND_WIFI_INFO, ownHotSpotBytes(ssid, password, authMode));
  }
}
