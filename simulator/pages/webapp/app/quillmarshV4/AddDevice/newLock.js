// What the pages have in common that add a lock.
import { ask, cloud, reachable, text, told } from './page.js';

const command = { isBound: 54, catalogue: 84 };
const suffix = told.get('language');

/** A field of the catalogue in the user's language. */
export const word = (entry, field) => entry[`${field}_${suffix}`] || entry[field] || '';

export const catalogue = async () => (await ask(command.catalogue)).data;

export const noAnswer = text({
  en: 'The lock has not answered. Please try again.',
  zhCN: '门锁未响应，请重试。',
  zhHK: '門鎖未回應，請重試。',
});

export const pause = (milliseconds) => new Promise((go) => setTimeout(go, milliseconds));

const patience = 118_000;

/** Waits for the lock to tell the cloud whose it is. Then the app opens it. */
export async function waitForLock(deviceId) {
  for (const end = Date.now() + patience; Date.now() < end; await pause(1500)) {
    // The phone may be without a network for a while.
    const answer = await cloud('GET', '/api/addManagerPhone/bindStatus', { deviceId }).catch(
      () => {},
    );
    if (answer?.status === 1) {
      await ask(command.isBound, deviceId);
      return;
    }
  }
  throw new Error(noAnswer);
}

/** The lock's picture and name, and how far things are. */
export function portrait(entry, state, more = '') {
  const part = document.createElement('section');
  part.className = 'portrait';
  part.innerHTML = '<img alt="" /><b></b><p role="status"></p><p class="quiet"></p>';
  part.querySelector('img').src = reachable(entry?.Resources?.DeviceAddIcon);
  part.querySelector('b').textContent = entry ? word(entry, 'ProductName') : '';
  part.querySelector('[role]').textContent = state;
  part.querySelector('.quiet').textContent = more;
  return part;
}

/** Something is under way. */
export function spinner() {
  const part = document.createElement('div');
  part.className = 'spinner';
  return part;
}
