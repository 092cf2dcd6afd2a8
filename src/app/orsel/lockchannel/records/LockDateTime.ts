import { observable } from 'mobx';

/** The clock of a lock. It keeps running between messages from the lock. */
export class LockDateTime {
  /** Milliseconds by which the lock's clock is ahead of the phone's. */
  @observable private accessor offsetMs = 0;
  /** Hours east of UTC. */
  @observable accessor timeZone: number;

  constructor(timeStamp: number, timeZone: number) {
    this.timeStamp = timeStamp;
    this.timeZone = timeZone;
  }

  /**
   * The lock's current date and time. Format it in the phone's time zone, even if the lock is in another one.
   */
  get timeStamp(): number {
    return this.timeAt(Date.now());
  }

  set timeStamp(time: number) {
    this.offsetMs = time - Date.now();
  }

  /** Like `timeStamp`, but for any moment, given as a timestamp of the phone. */
  timeAt(phoneTime: number): number {
    return phoneTime + this.offsetMs;
  }
}
