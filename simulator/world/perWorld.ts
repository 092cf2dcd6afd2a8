import type { World } from './World';

/**
 * Creates a separate value for each world, on first use:
 *
 *     const orders = perWorld(() => new Orders());
 *     orders(world).add(order);
 */
export function perWorld<T>(create: (world: World) => T): (world: World) => T {
  const values = new WeakMap<World, { value: T }>();
  return (world) => {
    const entry = values.get(world) ?? { value: create(world) };
    values.set(world, entry);
    return entry.value;
  };
}
