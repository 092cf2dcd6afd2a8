import type { World } from './World';

/** Keeps something for each world apart, for the files that need it: `const orders = perWorld(…)`. */
export function perWorld<T>(make: (world: World) => T): (world: World) => T {
  const kept = new WeakMap<World, { value: T }>();
  return (world) => {
    const entry = kept.get(world) ?? { value: make(world) };
    kept.set(world, entry);
    return entry.value;
  };
}
