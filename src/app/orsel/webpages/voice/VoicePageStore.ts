import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { BaseException } from '@orsel/foundation/errors/BaseException';
import { stringOrUndefined } from '@orsel/foundation/utils/parseJsonObject';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { fieldsOf, type H5Message } from '../bridge/H5Message';
import { FAILED } from '../bridge/PageCommand';
import { WebPageStore } from '../WebPageStore';
import { Playback } from './Playback';
import { NoMicrophoneError, Recorder } from './Recorder';

/** `retCode` if the microphone permission is missing. */
const NO_MICROPHONE = 9004;

/** Base for the pages that record and play voice messages of General locks. */
export abstract class VoicePageStore extends WebPageStore {
  protected readonly recorder = new Recorder(this);
  protected readonly playback = new Playback(this);

  protected get card(): CardDeviceInfoModel {
    if (!this.lockInfo) {
      throw new Error('The page was opened without a lock');
    }
    return this.lockInfo;
  }

  /** Sends the page the result of `work`, unless it is undefined. After a failure, sends the reason. */
  protected async answerWith(message: H5Message, work: () => Promise<unknown>): Promise<void> {
    try {
      const data = await work();
      if (data !== undefined) {
        this.answerPage(message, data);
      }
    } catch (error) {
      const reason = error instanceof Error ? error.message : String(error);
      this.answerPage(message, reason, error instanceof NoMicrophoneError ? NO_MICROPHONE : FAILED);
    }
  }

  protected answerFailure(message: H5Message, failure: BaseException): void {
    const { code, displayMessage } = failure;
    this.answerPage(message, displayMessage || failure.message, Number(code) || FAILED);
  }

  protected upload({ data }: H5Message) {
    const { path, formData } = fieldsOf(data);
    const fields = Object.entries(fieldsOf(formData)).map(([name, value]) => [name, String(value)]);
    const recording = { path: stringOrUndefined(path) ?? '', formData: Object.fromEntries(fields) };
    return generalLocks().uploadVoiceMsgFile(recording, this.card);
  }

  protected fetchVoiceMessage({ data }: H5Message) {
    const { userId } = fieldsOf(data);
    return generalLocks().playEncVoiceMsgFile(String(userId ?? ''), this.card);
  }
}
