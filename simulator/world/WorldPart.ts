import type { World } from './World';

/** A member of `World`. It is created on first use. */
export class WorldPart {
  constructor(readonly addTo: (world: World) => void) {}
}

/**
 * Adds a member to every world. The calling file must also declare the member's type:
 *
 *     declare module '../World' {
 *       interface World { weather: Weather }
 *     }
 *     export const weather = worldPart('weather', (world) => new Weather(world));
 */
export function worldPart<Name extends keyof World>(
  name: Name,
  create: (world: World) => World[Name],
) {
  return new WorldPart((world) => {
    let value: World[Name] | undefined;
    Object.defineProperty(world, name, {
      enumerable: true,
      get() {
        value ??= create(world);
        return value;
      },
    });
  });
}
