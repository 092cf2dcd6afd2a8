export interface Measurement {
  /** In ms. */
  readonly time: number;
  /** Number of JavaScript modules that have run. */
  readonly modules: number;
}

/**
 * Runs each function `count` times and returns the medians. The functions alternate, so that a busy machine
 * slows all of them.
 */
export async function measureInterleaved<Name extends string>(
  count: number,
  measures: Readonly<Record<Name, () => Promise<Measurement>>>,
): Promise<Record<Name, Measurement>> {
  const names = Object.keys(measures) as Name[];
  const runs = new Map<Name, Measurement[]>(names.map((name) => [name, []]));
  for (let run = 0; run < count; run += 1) {
    for (const name of names) {
      runs.get(name)?.push(await measures[name]());
    }
  }
  return Object.fromEntries(
    [...runs].map(([name, measurements]) => [name, median(measurements)]),
  ) as Record<Name, Measurement>;
}

function median(runs: readonly Measurement[]): Measurement {
  const sorted = runs.toSorted((a, b) => a.time - b.time);
  return sorted[Math.floor(sorted.length / 2)] ?? { time: Number.NaN, modules: Number.NaN };
}
