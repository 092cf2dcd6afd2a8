import { webPages } from '@orsel/foundation/constants/webPages';
import { stringOrUndefined } from '@orsel/foundation/utils/parseJsonObject';
import { TOAST_DURATION_MS } from '@orsel/framework/hud/toasts';
import { strings } from '@orsel/i18n/strings';
import { fieldsOf, type H5Message } from '../bridge/H5Message';
import { FAILED, type PageCommands } from '../bridge/PageCommand';
import { NoMicrophoneError } from './Recorder';
import { VoicePageStore } from './VoicePageStore';

const { H5_MESSAGE_CMD: cmd } = webPages;

/** Store for the page that records a voice message for a lock user. */
export class VoiceMsgWebViewPageStore extends VoicePageStore {
  protected override readonly pageCommands: PageCommands = {
    [cmd.H5_TO_MINI_APP_INIT_RECORD]: (message) => this.answerPage(message, ''),
    [cmd.H5_TO_MINI_APP_START_RECORD_USER_VOICE_MSG]: (message) => this.startRecord(message),
    [cmd.H5_TO_MINI_APP_STOP_RECORD_USER_VOICE_MSG]: (message) => this.stopRecord(message),
    [cmd.H5_TO_MINI_APP_PLAY_RECORD_USER_VOICE_MSG]: (message) =>
      this.playRecord(message, fieldsOf(message.data)),
    [cmd.H5_TO_MINI_APP_UPLOAD_RECORD_USER_VOICE_MSG]: (message) =>
      this.request(this.upload(message), {
        onSuccess: (file) => this.answerPage(message, file),
        onFailure: (failure) => this.answerFailure(message, failure),
      }),
    [cmd.H5_TO_MINI_APP_PLAY_UPLOADED_VOICE_MSG]: (message) => this.playUploadVoiceMsg(message),
    [cmd.H5_TO_MINI_APP_STOP_PLAY_RECORD_USER_VOICE_MSG]: (message) => this.stopPlay(message),
  };

  private startRecord(message: H5Message) {
    this.playback.markAsEnded();
    return this.answerWith(message, async () => {
      try {
        return await this.recorder.start();
      } catch (error) {
        if (error instanceof NoMicrophoneError && !this.isUnmounted) {
          this.pageView.showHUDMessage(error.message, TOAST_DURATION_MS.LONG);
        }
        throw error;
      }
    });
  }

  private async stopRecord(message: H5Message) {
    this.recorder.cancelStart();
    // In the first second of a recording, the command is ignored and the recording continues.
    if (!this.recorder.isTooShort) {
      await this.answerWith(message, async () => {
        if (!this.recorder.isRecording) {
          throw new Error("Can't stop, not recording!");
        }
        return this.recorder.stop();
      });
    }
  }

  /** Answers the page when playback starts, and again if it fails. */
  private async playRecord(
    message: H5Message,
    { path, duration }: { readonly path?: unknown; readonly duration?: unknown },
  ) {
    if (this.refuseWhilePlaying(message)) {
      return;
    }
    await this.answerWith(message, async () => {
      await this.playback.load(stringOrUndefined(path) ?? '');
      this.answerPage(message, duration);
      try {
        // The page sends `duration` in milliseconds. For uploaded messages, it is in seconds, so they soon
        // count as ended, and another sound can interrupt them.
        await this.playback.play(Number(duration) || 0);
      } catch {
        throw new Error(strings('baseWebViewPage.playFailedTip'));
      }
    });
  }

  private async playUploadVoiceMsg(message: H5Message) {
    if (!this.refuseWhilePlaying(message)) {
      await this.request(this.fetchVoiceMessage(message), {
        onSuccess: (file) => this.playRecord(message, file),
        onFailure: (failure) => this.answerFailure(message, failure),
      });
    }
  }

  private refuseWhilePlaying(message: H5Message): boolean {
    const { isPlaying } = this.playback;
    if (isPlaying) {
      this.answerPage(message, 'now playing record.', FAILED);
    }
    return isPlaying;
  }

  private stopPlay(message: H5Message) {
    this.playback.stop();
    // This command also ends a recording, for which the page gets a separate answer.
    const stop = cmd.H5_TO_MINI_APP_STOP_RECORD_USER_VOICE_MSG;
    this.stopRecord({ cmd: stop, data: undefined, requestId: undefined });
    this.answerPage(message, 'ok');
  }
}
