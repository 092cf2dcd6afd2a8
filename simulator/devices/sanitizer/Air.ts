import type { Clock } from '../../world/Clock';

const MINUTE_MS = 60_000;

/** Pollution approaches `target`: 0 is fresh air, 1 is air after cooking. `timeConstant` is in minutes. */
const whileCleaning = { target: 0.02, timeConstant: 4 };
const whileNotCleaning = { target: 0.4, timeConstant: 90 };

/** Returns how many `thresholds` the value exceeds: a pollution level from 0 to 5. */
const pollutionLevel = (value: number, ...thresholds: number[]) =>
  thresholds.filter((threshold) => value > threshold).length;

/**
 * Simulates the air around a sanitizer. The air gets cleaner while the sanitizer cleans, and slowly worse
 * otherwise.
 */
export class Air {
  private trend = whileCleaning;
  private startValue = 0.5;
  private startTime: number;

  constructor(private readonly clock: Clock) {
    this.startTime = clock.now();
  }

  private get pollution(): number {
    const { target, timeConstant } = this.trend;
    const minutes = (this.clock.now() - this.startTime) / MINUTE_MS;
    return target + (this.startValue - target) * Math.exp(-minutes / timeConstant);
  }

  private restartFrom(pollution: number) {
    this.startValue = pollution;
    this.startTime = this.clock.now();
  }

  set isBeingCleaned(isBeingCleaned: boolean) {
    this.restartFrom(this.pollution);
    this.trend = isBeingCleaned ? whileCleaning : whileNotCleaning;
  }

  pollute() {
    this.restartFrom(1);
  }

  /** PM2.5, TVOC and CH₂O in µg/m³, CO₂ in ppm. */
  get readings() {
    const pollution = this.pollution;
    const measured = (best: number, worst: number) => Math.round(best + (worst - best) * pollution);
    const [pm25, co2, tvoc, ch2o] = [
      measured(8, 260),
      measured(430, 1900),
      measured(60, 1500),
      measured(20, 180),
    ];
    return {
      pm25,
      co2,
      tvoc,
      ch2o,
      levels: {
        pm25: pollutionLevel(pm25, 50, 100, 150, 200, 300),
        co2: pollutionLevel(co2, 800, 1000, 1500, 2000, 5000),
        tvoc: pollutionLevel(tvoc, 300, 600, 1000, 1600, 3000),
        ch2o: pollutionLevel(ch2o, 60, 80, 100, 150, 300),
      },
    };
  }
}
