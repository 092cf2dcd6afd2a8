import { observable } from 'mobx';

/** The clock of a lock. It keeps running between messages from the lock. */
export class LockTimeZone {
  /** Milliseconds by which the lock's clock is ahead of the phone's. */
  @observable private accessor offsetMs = 0;
  /** Hours east of UTC. */
  @observable accessor timeZone: number;

  constructor(timeStamp: number, timeZone: number) {
    this.timeStamp = timeStamp;
    this.timeZone = timeZone;
  }

  /** The lock's current local time, as the timestamp at which the phone's clock shows the same. */
  get timeStamp(): number {
    return this.timeAt(Date.now());
  }

  set timeStamp(time: number) {
    this.offsetMs = time - Date.now();
  }

  /** The lock's local time at the timestamp `now`. */
  timeAt(now: number): number {
    return now + this.offsetMs;
  }
}
