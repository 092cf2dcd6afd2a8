/*
 * Lets the page record a voice message, play it, upload it and play an uploaded one. Each command
 * number leads to a handler. Recording and playing run inside `answerWith`, while the upload and
 * the fetch run through `request`, each with a flag that refuses a second one meanwhile. A fetched
 * message then takes the same path as a sound that the page sends itself. The inherited `recorder`
 * and `playback` are shared by the handlers, and answers to the page pass through the overridden
 * `answerPage`.
 */
import { webPages } from '@orsel/foundation/constants/webPages';
import { stringOrUndefined } from '@orsel/foundation/utils/parseJsonObject';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { fieldsOf, type H5Message } from '../bridge/H5Message';
import { FAILED, type PageCommands } from '../bridge/PageCommand';
import { VoicePageStore } from '../voice/VoicePageStore';

const { H5_MESSAGE_CMD: cmd } = webPages;

type Fields = Readonly<Record<string, unknown>>;

/** The page expects no answer to these commands if it sends them without a `requestId`. */
const silentWithoutRequestId: ReadonlySet<number> = new Set([
  cmd.H5_TO_MINI_APP_STOP_AI_BUTLER_RECORD,
  cmd.H5_TO_MINI_APP_STOP_PLAY_RECORD_AI_BUTLER_RECORD,
]);

/** Store for the page on which the administrator records messages for the lock's AI butler. */
export class AIButlerWebViewPageStore extends VoicePageStore {
  protected override readonly pageCommands: PageCommands = {
    [cmd.H5_TO_MINI_APP_INIT_AI_BUTLER_RECORD]: (message) => this.answerPage(message, ''),
    [cmd.H5_TO_MINI_APP_START_AI_BUTLER_RECORD]: (message) => this.startRecord(message),
    [cmd.H5_TO_MINI_APP_STOP_AI_BUTLER_RECORD]: (message) => this.stopRecord(message),
    [cmd.H5_TO_MINI_APP_PLAY_AI_BUTLER_RECORD]: (message) =>
      this.playRecord(message, fieldsOf(message.data)),
    [cmd.H5_TO_MINI_APP_UPLOAD_AI_BUTLER_RECORD]: (message) => this.uploadFile(message),
    [cmd.H5_TO_MINI_APP_PLAY_UPLOADED_AI_BUTLER_RECORD]: (message) =>
      this.playUploadedRecord(message),
    [cmd.H5_TO_MINI_APP_STOP_PLAY_RECORD_AI_BUTLER_RECORD]: (message) => this.stopPlay(message),
  };

  // Only set after `upload` or `fetchVoiceMessage` has returned: if the page has no lock, these functions
  // throw, and the flag would stay true.
  private isUploading = false;
  private isFetching = false;

  /**
   * Filtering here lets handlers such as `stopPlay` answer without checking whether the page wants
   * it. A stop command that carries a `requestId` is answered normally.
   */
  override answerPage(message: H5Message, data?: unknown, retCode?: number): void {
    if (message.requestId !== undefined || !silentWithoutRequestId.has(message.cmd)) {
      super.answerPage(message, data, retCode);
    }
  }

  private startRecord(message: H5Message) {
    // Happens before the recorder starts, so playback counts as ended even if the recording then
    // fails.
    this.playback.markAsEnded();
    return this.answerWith(message, () => this.recorder.start());
  }

  /**
   * There are three outcomes. Without a recording, the page gets an error; a recording that is too
   * short goes on without an answer; any other is stopped.
   */
  private async stopRecord(message: H5Message) {
    const { recorder } = this;
    recorder.cancelStart();
    // In the first second of a recording, the command is ignored and the recording continues.
    if (!recorder.isRecording || !recorder.isTooShort) {
      await this.answerWith(message, async () => {
        // The condition above also lets the case without a recording through. Throwing inside the
        // callback leaves the answer to `answerWith`.
        if (!recorder.isRecording) {
          throw new Error('Not recording');
        }
        return recorder.stop();
      });
    }
  }

  private async playRecord(message: H5Message, sound: Fields) {
    await this.answerWith(message, async () => {
      // Checked before loading, so that a second command doesn't replace the sound that is
      // playing.
      if (this.playback.isPlaying) {
        throw new Error('now playing record.');
      }
      const fileDuration = await this.playback.load(await this.pathOf(sound));
      // The page's duration wins if it is a number other than 0. Otherwise the length of the file
      // is rounded up: 3.2 seconds become 4, so `play` gets 4000 milliseconds and the page gets 4.
      const seconds = Number(sound.duration) || Math.ceil(fileDuration);
      // Not awaited, because the page expects the duration when playback starts.
      this.playback.play(seconds * 1000).catch(() => this.playback.markAsEnded());
      return seconds;
    });
  }

  /** Returns the path or the URL of the sound. Downloads an encrypted sound first. */
  private async pathOf({ path, src, encrypted, ...file }: Fields): Promise<string> {
    // A sound that isn't encrypted needs no download. An empty `path` is skipped in favour of
    // `src`.
    if (!encrypted) {
      const url = stringOrUndefined(path) || stringOrUndefined(src);
      if (!url) {
        throw new Error('No file path');
      }
      return url;
    }
    const [url, encChecksum, plainChecksum] = [src, file.encChecksum, file.plainChecksum].map(
      stringOrUndefined,
    );
    // The download needs all three texts, so an empty one is refused like a missing one.
    if (!url || !encChecksum || !plainChecksum) {
      throw new Error('Missing decrypt params');
    }
    return generalLocks().getVoiceMsgFile(
      this.card,
      { url, fileType: 'mp3', encChecksum, plainChecksum },
      stringOrUndefined(file.deviceId) || this.card.deviceId,
    );
  }

  private async uploadFile(message: H5Message) {
    if (this.isUploading) {
      this.answerPage(message, 'Upload already in progress', FAILED);
      return;
    }
    // There is no `await` between this call and the flag, so no other command can run in between.
    const uploading = this.upload(message);
    this.isUploading = true;
    const finish = (data: unknown, retCode?: number) => {
      // Reset before answering, so that the page can start the next upload as soon as it has the
      // answer. Success and failure both end here.
      this.isUploading = false;
      this.answerPage(message, data, retCode);
    };
    await this.request(uploading, {
      onSuccess: finish,
      onFailure: () => finish('upload failed', FAILED),
    });
  }

  private async playUploadedRecord(message: H5Message) {
    if (this.isFetching) {
      this.answerPage(message, 'Play already in progress', FAILED);
      return;
    }
    const fetching = this.fetchVoiceMessage(message);
    this.isFetching = true;
    await this.request(fetching, {
      onSuccess: (file) => {
        // The flag covers only the fetch. From here `playRecord` answers the message, and refuses
        // it if another sound has started meanwhile.
        this.isFetching = false;
        this.playRecord(message, { ...file });
      },
      onFailure: (failure) => {
        this.isFetching = false;
        this.answerFailure(message, failure);
      },
    });
  }

  private stopPlay(message: H5Message) {
    this.playback.stop();
    this.answerPage(message, 'ok');
  }
}
