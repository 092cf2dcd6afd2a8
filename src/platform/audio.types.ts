export interface Microphone {
  /** Shows the system prompt on the first call. Returns whether the app may record. */
  requestPermission(): Promise<boolean>;
  /** Records AAC into the file at `path`. Its folder must exist. */
  start(path: string): Promise<void>;
  /** Resolves when the file is complete, or at once if nothing is being recorded. */
  stop(): Promise<void>;
}

/** An audio file on the phone or on a server. Call `release` when it is no longer needed. */
export interface Sound {
  /** Resolves with the duration in seconds. */
  load(): Promise<number>;
  /** Call `load` first. Resolves when the sound ends or is released. */
  play(): Promise<void>;
  release(): void;
}
