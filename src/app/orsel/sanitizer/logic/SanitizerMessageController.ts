import { Log, Log_D, Log_W } from '@orsel/foundation/log/Log';
import { logUnexpectedError } from '@orsel/foundation/log/logUnexpectedError';
import { BaseController } from '@orsel/foundation/results/BaseController';
import { base64ToArrayBuffer } from '@orsel/foundation/utils/base64';
import { BleConstant } from './BleConstant';
import type { AccessoryCommand, MqttEnvelope } from './MqttEnvelope';
import { DamagedFrame, encodeSanitizerFrame, readSanitizerFrame } from './protocol/sanitizerFrame';
import { sanitizerManagement } from './SanitizerManagement';
import { readSanitizerAnswer, type SanitizerAnswer } from './SanitizerMessage';

const { MSG_TYPE, RECEIVE_MQTT_MSG_TYPE } = BleConstant;

const AIR_READING = /^(pm2_5|CO2|TVOC|CH2O)/;

/**
 * Converts commands to frames, and received frames to messages. Damaged frames are dropped. Payloads must not
 * be logged, because they may contain keys and passwords.
 */
export class SanitizerMessageController extends BaseController {
  private loggedStatus?: string;

  /** Encodes a command as a frame. */
  prepareNormalSendData(command: number, payload: ArrayLike<number> = []): number[] {
    const frame = encodeSanitizerFrame(command, payload);
    Log_D('to the sanitizer, command -> ', command, 'bytes -> ', frame.length);
    return frame;
  }

  /** Handles a frame from the sanitizer. `msgType` is the channel: one of the `MSG_TYPE` constants. */
  handleReceiveSanitizerRawData(
    bytes: ArrayLike<number> | null | undefined,
    deviceId = '',
    msgType: number = MSG_TYPE.BLE,
  ): void {
    // The native module may send signed bytes, which `Uint8Array` makes unsigned.
    const answer = readAnswer(Uint8Array.from(bytes ?? []));
    if (answer) {
      if (answer.cmd === BleConstant.CMD_GET_SYSTEM_INFO_ACK) {
        this.filterSystemInfoLog(answer.data);
      }
      sanitizerManagement.onReceiveSanitizerData({ ...answer, deviceId, msgType });
    }
  }

  handleReceiveMqttMessage({ msgType: sender, data, deviceId }: MqttEnvelope): void {
    if (sender === RECEIVE_MQTT_MSG_TYPE.SANITIZER) {
      this.handleReceiveSanitizerRawData(base64ToArrayBuffer(data), deviceId, MSG_TYPE.MQTT);
    } else {
      Log_D('from the accessory, cmd -> ', data.cmd, 'deviceId -> ', deviceId);
      this.handleReceiveAccessoryRawData(data, deviceId, MSG_TYPE.MQTT);
    }
  }

  /** Handles a message of the accessory itself. Despite the name, the message is already parsed. */
  handleReceiveAccessoryRawData(
    { cmd, value }: AccessoryCommand,
    deviceId = '',
    msgType: number = MSG_TYPE.BLE,
  ): void {
    sanitizerManagement.onReceiveAccessoryData({ cmd, value, deviceId, msgType });
  }

  /**
   * The sanitizer sends its status all the time, so it is logged only if something other than the air
   * readings has changed.
   */
  private filterSystemInfoLog(answer: object) {
    const statusWithoutAir = JSON.stringify(answer, (name, value) =>
      AIR_READING.test(name) ? undefined : value,
    );
    if (statusWithoutAir !== this.loggedStatus) {
      this.loggedStatus = statusWithoutAir;
      Log('status of the sanitizer -> ', answer);
    }
  }
}

function readAnswer(bytes: Uint8Array): SanitizerAnswer | undefined {
  try {
    const { command, payload } = readSanitizerFrame(bytes);
    const answer = readSanitizerAnswer(command, payload);
    if (command !== BleConstant.CMD_GET_SYSTEM_INFO_ACK) {
      Log_D('from the sanitizer, command -> ', command, 'retCode -> ', answer?.data.retCode);
    }
    return answer;
  } catch (error) {
    if (error instanceof DamagedFrame) {
      Log_W(error.message);
    } else {
      // An exception in a native event handler would crash the app.
      logUnexpectedError('handleReceiveMessage 收到数据,解析错误', error);
    }
    return undefined;
  }
}

export const sanitizerMessages = () => SanitizerMessageController.getInstance();
