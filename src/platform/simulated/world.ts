/** A simulated world and the simulator that holds it. */
export interface WorldAddress {
  id: string;
  /** The simulator's origin. */
  simulator: string;
}

let current: WorldAddress | undefined;

export function currentWorld(): WorldAddress {
  if (!current) {
    throw new Error(
      'The app is in no world yet: startPlatform or, in a test, enterWorld comes first',
    );
  }
  return current;
}

export function setWorld(world: WorldAddress) {
  current = world;
}

/** The world that the page's address names: `?world=ID&simulator=ORIGIN`. */
export function worldFromPageUrl(): WorldAddress {
  const parameters = new URLSearchParams(globalThis.location.search);
  return {
    id: parameters.get('world') || 'sample',
    simulator: parameters.get('simulator') || 'http://localhost:8090',
  };
}
