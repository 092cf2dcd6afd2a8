/** One start of an app. */
export interface Measurement {
  /** In milliseconds. */
  readonly time: number;
  /** How many of the bundle's modules had run by then. */
  readonly modules: number;
}

/** The middle of several runs. The apps take turns, so that a busy machine slows all of them. */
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
  return Object.fromEntries([...runs].map(([name, all]) => [name, middle(all)])) as Record<
    Name,
    Measurement
  >;
}

function middle(runs: readonly Measurement[]): Measurement {
  const sorted = runs.toSorted((one, other) => one.time - other.time);
  return sorted[Math.floor(sorted.length / 2)] ?? { time: Number.NaN, modules: Number.NaN };
}
