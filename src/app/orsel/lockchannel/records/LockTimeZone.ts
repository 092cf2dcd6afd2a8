import { observable } from 'mobx';

/** A lock's clock, which goes on after the lock has told it. */
export class LockTimeZone {
  /** Milliseconds by which it is ahead of the phone's clock. */
  @observable private accessor lead = 0;
  /** Whole hours east of UTC. */
  @observable accessor timeZone: number;

  constructor(timeStamp: number, timeZone: number) {
    this.timeStamp = timeStamp;
    this.timeZone = timeZone;
  }

  /** When the phone's clock will show, or did show, what the lock's shows now. */
  get timeStamp(): number {
    return this.timeAt(Date.now());
  }

  set timeStamp(time: number) {
    this.lead = time - Date.now();
  }

  /** The same for any moment of the phone's clock. */
  timeAt(now: number): number {
    return now + this.lead;
  }
}
