import type { Clock } from '../../world/Clock';

const MINUTE = 60_000;

/** How the air ends up, from 0 for fresh to 1 as after cooking, and how many minutes that takes. */
const cleaned = { end: 0.02, pace: 4 };
const left = { end: 0.4, pace: 90 };

/** The level of pollution, from 0 to 5, of a value between these borders. */
const levelOf = (value: number, ...borders: number[]) =>
  borders.filter((border) => value > border).length;

/** The air around a sanitizer. It gets better while that works, and slowly stale again without. */
export class Air {
  private way = cleaned;
  private level = 0.5;
  private since: number;

  constructor(private readonly clock: Clock) {
    this.since = clock.now();
  }

  private get staleness(): number {
    const { end, pace } = this.way;
    const minutes = (this.clock.now() - this.since) / MINUTE;
    return end + (this.level - end) * Math.exp(-minutes / pace);
  }

  private begin(level: number) {
    this.level = level;
    this.since = this.clock.now();
  }

  set isCleaned(isCleaned: boolean) {
    this.begin(this.staleness);
    this.way = isCleaned ? cleaned : left;
  }

  /** Somebody cooks, or smokes. */
  pollute() {
    this.begin(1);
  }

  /** Dust and carbon dioxide as people know them, the two gases in thousandths. */
  get readings() {
    const staleness = this.staleness;
    const measured = (fresh: number, stale: number) =>
      Math.round(fresh + (stale - fresh) * staleness);
    const [pm25, co2, tvoc, ch2o] = [
      measured(8, 260),
      measured(430, 1900),
      measured(60, 1500),
      measured(20, 180),
    ];
    return {
      ...{ pm25, co2, tvoc, ch2o },
      levels: {
        pm25: levelOf(pm25, 50, 100, 150, 200, 300),
        co2: levelOf(co2, 800, 1000, 1500, 2000, 5000),
        tvoc: levelOf(tvoc, 300, 600, 1000, 1600, 3000),
        ch2o: levelOf(ch2o, 60, 80, 100, 150, 300),
      },
    };
  }
}
