import { observable } from 'mobx';

/** A lock's clock, which the date screen shows and sets. */
export class LockTimeZone {
  /** When the phone's clock shows what the lock's did. */
  @observable accessor timeStamp: number;
  /** Whole hours east of UTC. */
  @observable accessor timeZone: number;
  /** The zone in words, by the date screen. */
  @observable accessor timeXone = '';

  constructor(timeStamp: number, timeZone: number) {
    this.timeStamp = timeStamp;
    this.timeZone = timeZone;
  }
}
