export interface Microphone {
  /** Asks the user once, in the phone's own dialog, and tells from then on whether the app may record. */
  requestPermission(): Promise<boolean>;
  /** Records a voice into this file (AAC), whose folder is there. */
  start(path: string): Promise<void>;
  /** The file is whole once it resolves. Nothing when nothing is recorded. */
  stop(): Promise<void>;
}

/** A file of the phone or of the network that can be played. Whoever opens it releases it. */
export interface Sound {
  /** Gives the length in seconds. */
  load(): Promise<number>;
  /** Once it is loaded; until its end, or until it is released. */
  play(): Promise<void>;
  release(): void;
}
