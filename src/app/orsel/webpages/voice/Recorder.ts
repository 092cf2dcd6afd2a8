import { requestMicPermission } from '@orsel/cloud/permissions/PermissionUtils';
import { Log_W } from '@orsel/foundation/log/Log';
import type { StoreCore } from '@orsel/framework/StoreCore';
import { strings } from '@orsel/i18n/strings';
import { addAppStateListener } from '@platform/appState';
import { microphone } from '@platform/audio';
import { files } from '@platform/files';
import { reaction } from 'mobx';
import { recordingsFolder } from './soundFiles';

/** Whoever lets go sooner (in ms) has not said anything yet. */
const MIN_RECORDING_MS = 1000;

export class NoMicrophoneError extends Error {
  override readonly name = 'NoMicrophoneError';

  constructor() {
    super(strings('permissionMessage.noMicrophone'));
  }
}

/**
 * Records what the user says. The microphone is off as soon as the screen has gone, or something else is in
 * front of it: the page then gets what was said until there when it asks to stop.
 */
export class Recorder {
  isRecording = false;
  private isStarting = false;
  private isCancelled = false;
  private startedAt = 0;
  /** Of the last recording. */
  private path = '';
  /** The microphone goes off, or has. */
  private stopping: Promise<void> | undefined;

  constructor(private readonly store: StoreCore) {
    const { rest } = this;
    store.untilUnmount(
      reaction(
        () => store.isFocused,
        (isInFront) => isInFront || rest(),
      ),
    );
    // An iPhone's questions and its control centre only make the app inactive.
    store.untilUnmount(addAppStateListener((state) => state === 'background' && rest()));
    store.untilUnmount(() => {
      this.isRecording = false;
      microphone.stop();
    });
  }

  /** A recording has only just begun. */
  get isTooShort(): boolean {
    return Date.now() - this.startedAt < MIN_RECORDING_MS;
  }

  /** Gives the path of the recording; nothing when one is being made already. */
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
      if (this.isCancelled && !this.isTooShort) {
        throw new Error('Nobody speaks any more');
      }
      await this.record();
      return this.path;
    } finally {
      this.isStarting = false;
    }
  }

  /** On pages that record while a finger is held, the phone's question for the microphone makes the user let go. */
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
    // The user may have left meanwhile.
    if (this.store.isUnmounted) {
      await microphone.stop();
    } else {
      this.isRecording = true;
      if (!this.store.isFocused || this.store.appCurrentState === 'background') {
        this.rest();
      }
    }
  }

  private readonly rest = () => {
    if (this.isRecording) {
      this.turnOff().catch((error) => Log_W('The recording has not ended well', error));
    }
  };

  async stop(): Promise<string> {
    try {
      await this.turnOff();
    } finally {
      this.stopping = undefined;
    }
    this.isRecording = false;
    return this.path;
  }

  private turnOff(): Promise<void> {
    this.stopping ??= microphone.stop();
    return this.stopping;
  }
}
