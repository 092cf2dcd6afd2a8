/** Recording and playing of voice messages. */
export interface Audio {
  /** AAC, one channel, 22050 samples and 32000 bits a second. Stands at `path` after `stop`. */
  record(path: string): Promise<AudioRecording>;
  /** Plays a file of the phone or an address once it is loaded. */
  play(address: string, handlers: AudioPlayHandlers): AudioPlayback;
}

export interface AudioRecording {
  stop(): Promise<void>;
}

export interface AudioPlayHandlers {
  onLoaded(seconds: number): void;
  /** Comes once and last, but not after `stop`. */
  onEnded(failure?: Error): void;
}

export interface AudioPlayback {
  stop(): void;
}
