import { requestMicPermission } from '@orsel/cloud/permissions/PermissionUtils';
import { Log_W } from '@orsel/foundation/log/Log';
import type { StoreCore } from '@orsel/framework/StoreCore';
import { strings } from '@orsel/i18n/strings';
import { addAppStateListener } from '@platform/appState';
import { microphone } from '@platform/audio';
import { files } from '@platform/files';
import { reaction } from 'mobx';
import { recordingsFolder } from './soundFiles';

/** Web pages expect that a recording can't be stopped earlier. */
const MIN_RECORDING_MS = 1000;

export class NoMicrophoneError extends Error {
  override readonly name = 'NoMicrophoneError';

  constructor() {
    super(strings('permissionMessage.noMicrophone'));
  }
}

/**
 * Records the user's voice. The microphone turns off when the screen closes, when another screen covers it,
 * and when the app goes to the background. In the last two cases, `stop` still returns the recording.
 */
export class Recorder {
  isRecording = false;
  private isStarting = false;
  private isCancelled = false;
  private startedAt = 0;
  private path = '';
  /** Settles when the microphone is off. Kept until `stop` has returned the recording. */
  private turnOffPromise: Promise<void> | undefined;

  constructor(private readonly store: StoreCore) {
    const { turnOffWhenHidden } = this;
    store.addCleanup(
      reaction(
        () => store.isFocused,
        (isFocused) => isFocused || turnOffWhenHidden(),
      ),
    );
    // Ignores the inactive state, which iOS permission prompts and the Control Centre cause.
    store.addCleanup(addAppStateListener((state) => state === 'background' && turnOffWhenHidden()));
    store.addCleanup(() => {
      this.isRecording = false;
      microphone.stop();
    });
  }

  get isTooShort(): boolean {
    return Date.now() - this.startedAt < MIN_RECORDING_MS;
  }

  /** Resolves to the path of the recording, or to undefined if one is already in progress. */
  async start(): Promise<string | undefined> {
    if (this.isRecording || this.isStarting) {
      return undefined;
    }
    this.isStarting = true;
    this.isCancelled = false;
    this.startedAt = Date.now();
    try {
      if (!(await requestMicPermission())) {
        throw new NoMicrophoneError();
      }
      // In the first second, the cancellation is ignored, like a command to stop.
      if (this.isCancelled && !this.isTooShort) {
        throw new Error('The user stopped before the recording started');
      }
      await this.record();
      return this.path;
    } finally {
      this.isStarting = false;
    }
  }

  /**
   * Cancels a start that still waits for the microphone permission. The user had to release the record button
   * to answer the prompt, so nobody would be speaking.
   */
  cancelStart(): void {
    this.isCancelled = true;
  }

  private async record() {
    await files.createFolder(recordingsFolder());
    this.path = `${recordingsFolder()}/${Date.now()}.aac`;
    if (this.store.isUnmounted) {
      return;
    }
    await microphone.start(this.path);
    // The user may have left during the start.
    if (this.store.isUnmounted) {
      await microphone.stop();
    } else {
      this.isRecording = true;
      if (!this.store.isFocused || this.store.appCurrentState === 'background') {
        this.turnOffWhenHidden();
      }
    }
  }

  private readonly turnOffWhenHidden = () => {
    if (this.isRecording) {
      this.turnOff().catch((error) => Log_W('The recording could not be stopped properly', error));
    }
  };

  async stop(): Promise<string> {
    try {
      await this.turnOff();
    } finally {
      this.turnOffPromise = undefined;
    }
    this.isRecording = false;
    return this.path;
  }

  private turnOff(): Promise<void> {
    this.turnOffPromise ??= microphone.stop();
    return this.turnOffPromise;
  }
}
