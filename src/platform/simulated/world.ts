/** A simulated world and the simulator that runs it. */
export interface WorldAddress {
  id: string;
  /** Origin of the simulator's URL. */
  simulator: string;
}

let current: WorldAddress | undefined;

export function currentWorld(): WorldAddress {
  if (!current) {
    throw new Error('No simulated world: call startPlatform first or, in a test, enterWorld');
  }
  return current;
}

export function setWorld(world: WorldAddress) {
  current = world;
}

/** Reads the world from the URL of the page: `?world=ID&simulator=ORIGIN`. */
export function worldFromPageUrl(): WorldAddress {
  const parameters = new URLSearchParams(globalThis.location.search);
  return {
    id: parameters.get('world') || 'sample',
    simulator: parameters.get('simulator') || 'http://localhost:8090',
  };
}
