import type { World } from './World';

/** One member of `World`, made when it is first used. */
export class WorldPart {
  constructor(readonly addTo: (world: World) => void) {}
}

/**
 * Gives every world a part under a name. The file that calls it also declares the name's type:
 *
 *     declare module '../World' {
 *       interface World { weather: Weather }
 *     }
 *     export const weather = worldPart('weather', (world) => new Weather(world));
 */
export function worldPart<Name extends keyof World>(
  name: Name,
  make: (world: World) => World[Name],
) {
  return new WorldPart((world) => {
    let made: World[Name] | undefined;
    Object.defineProperty(world, name, {
      enumerable: true,
      get() {
        made ??= make(world);
        return made;
      },
    });
  });
}
