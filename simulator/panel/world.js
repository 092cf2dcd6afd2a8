// The state of the world, fetched from the simulator.

export const worldId = new URLSearchParams(location.search).get('world') ?? 'sample';
export const worldPath = `/worlds/${worldId}`;

/** Converts a URL of the simulated network to one that the browser can open. */
export const toSimulatorUrl = (url) => url.replace(/^(https?):\//, `${worldPath}/net/$1`);

export let world;
const listeners = [];

/** Listeners receive the previous state, or undefined at the start. */
export const onWorldChange = (listener) => listeners.push(listener);

export async function refresh() {
  const previous = world;
  world = await (await fetch(worldPath)).json();
  // The world has been reset.
  if (previous && previous.born !== world.born) {
    location.reload();
  }
  for (const listener of listeners) {
    listener(previous);
  }
}

let isScheduled = false;
export function scheduleRefresh() {
  if (isScheduled) {
    return;
  }
  isScheduled = true;
  setTimeout(() => {
    isScheduled = false;
    refresh();
  }, 200);
}

export async function runAction(name, values = {}) {
  await fetch(`${worldPath}/actions/${name}`, { method: 'POST', body: JSON.stringify(values) });
  await refresh();
}
