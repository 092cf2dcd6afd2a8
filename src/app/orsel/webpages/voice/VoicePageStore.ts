import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { BaseException } from '@orsel/foundation/errors/BaseException';
import { stringOrUndefined } from '@orsel/foundation/utils/parseJsonObject';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { fieldsOf, type H5Message } from '../bridge/H5Message';
import { FAILED } from '../bridge/PageCommand';
import { WebPageStore } from '../WebPageStore';
import { Playback } from './Playback';
import { NoMicrophoneError, Recorder } from './Recorder';

/** The page can ask the user to allow it. */
const NO_MICROPHONE = 9004;

/** What pages have in common on which a General lock's user speaks, and hears what was said. */
export abstract class VoicePageStore extends WebPageStore {
  protected readonly recorder = new Recorder(this);
  protected readonly playback = new Playback(this);

  protected get card(): CardDeviceInfoModel {
    if (!this.lockInfo) {
      throw new Error('The page was opened without its lock');
    }
    return this.lockInfo;
  }

  /** Tells the page what the work gives, if anything, or why it failed. */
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

  /** Of the recording that the message names. */
  protected upload({ data }: H5Message) {
    const { path, formData } = fieldsOf(data);
    const fields = Object.entries(fieldsOf(formData)).map(([name, value]) => [name, String(value)]);
    const recording = { path: stringOrUndefined(path) ?? '', formData: Object.fromEntries(fields) };
    return generalLocks().uploadVoiceMsgFile(recording, this.card);
  }

  /** Fetches what the lock says to the user whom the message names. */
  protected fetchVoiceMessage({ data }: H5Message) {
    const { userId } = fieldsOf(data);
    return generalLocks().playEncVoiceMsgFile(String(userId ?? ''), this.card);
  }
}
