import {
  checkMultiplePermission,
  requestMicPermission,
} from '@orsel/cloud/permissions/PermissionUtils';
import type { StoreCore } from '@orsel/framework/StoreCore';
import { strings } from '@orsel/i18n/strings';
import { microphone } from '@platform/audio';
import { files } from '@platform/files';
import { recordingsFolder } from './soundFiles';

/** Whoever lets go sooner (in ms) has not said anything yet. */
const SHORTEST = 1000;

export class NoMicrophone extends Error {
  override readonly name = 'NoMicrophone';

  constructor() {
    super(strings('permissionMessage.noMicrophone'));
  }
}

/** Records what the user says. The microphone is off as soon as the screen has gone. */
export class Recorder {
  isRecording = false;
  private isStarting = false;
  private startedAt = 0;
  /** Of the last recording. */
  private path = '';

  constructor(private readonly store: StoreCore) {
    store.untilUnmount(() => {
      this.isRecording = false;
      microphone.stop();
    });
  }

  /** A recording has only just begun. */
  get isFresh(): boolean {
    return Date.now() - this.startedAt < SHORTEST;
  }

  /** Gives the path of the recording; nothing when one is being made already. */
  async start(): Promise<string | undefined> {
    if (this.isRecording || this.isStarting) {
      return undefined;
    }
    this.isStarting = true;
    this.startedAt = Date.now();
    try {
      if (!(await requestMicPermission())) {
        throw new NoMicrophone();
      }
      await this.record();
      return this.path;
    } finally {
      this.isStarting = false;
    }
  }

  private async record() {
    await files.createFolder(recordingsFolder());
    this.path = `${recordingsFolder()}/${Date.now()}.aac`;
    if (this.store.hasEnded) {
      return;
    }
    try {
      await microphone.start(this.path);
    } catch (failure) {
      // An iPhone asks the user only now.
      throw (await checkMultiplePermission()) ? failure : new NoMicrophone();
    }
    // The user may have left while the phone asked for the microphone.
    if (this.store.hasEnded) {
      await microphone.stop();
    } else {
      this.isRecording = true;
    }
  }

  async stop(): Promise<string> {
    await microphone.stop();
    this.isRecording = false;
    return this.path;
  }
}
