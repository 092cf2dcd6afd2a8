// The world that the page shows, as the simulator tells it.

export const id = new URLSearchParams(location.search).get('world') ?? 'sample';
export const place = `/worlds/${id}`;

/** Where this page finds what lies at an address of the simulated network. */
export const inWorld = (url) => url.replace(/^(https?):\//, `${place}/net/$1`);

export let world;
const listeners = [];

/** The listeners get what the world was before, if it was known. */
export const whenChanged = (listener) => listeners.push(listener);

export async function refresh() {
  const former = world;
  world = await (await fetch(place)).json();
  // Somebody has begun the world anew.
  if (former && former.born !== world.born) {
    location.reload();
  }
  for (const listener of listeners) {
    listener(former);
  }
}

let isDue = false;
/** Much may happen at once. */
export function refreshSoon() {
  if (isDue) {
    return;
  }
  isDue = true;
  setTimeout(() => {
    isDue = false;
    refresh();
  }, 200);
}

/** Does one of the things that a person can do. */
export async function act(name, values = {}) {
  await fetch(`${place}/actions/${name}`, { method: 'POST', body: JSON.stringify(values) });
  await refresh();
}
