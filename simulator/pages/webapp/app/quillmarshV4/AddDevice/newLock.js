// Shared by the pages that add a lock.
import { callCloud, localize, pageParams, requestFromApp, toSimulatorUrl } from './page.js';

const command = { notifyBound: 54, catalogue: 84 };
const language = pageParams.get('language');

/** Returns a field of a catalogue entry in the user's language. */
export const getText = (entry, field) => entry[`${field}_${language}`] || entry[field] || '';

export const fetchCatalogue = async () => (await requestFromApp(command.catalogue)).data;

export const noAnswerText = localize({
  en: 'The lock has not answered. Please try again.',
  zhCN: '门锁未响应，请重试。',
  zhHK: '門鎖未回應，請重試。',
});

export const delay = (milliseconds) => new Promise((resolve) => setTimeout(resolve, milliseconds));

/** Same timeout as on the app's own screen for new locks. */
const WAIT_TIMEOUT_MS = 118_000;

/**
 * Waits until the cloud reports that the lock is bound. Then notifies the app, which opens the lock's screen.
 */
export async function waitForLock(deviceId) {
  for (const end = Date.now() + WAIT_TIMEOUT_MS; Date.now() < end; await delay(1500)) {
    // The phone may be offline for a while.
    const binding = await callCloud('GET', '/api/addManagerPhone/bindStatus', { deviceId }).catch(
      () => {},
    );
    if (binding?.status === 1) {
      await requestFromApp(command.notifyBound, deviceId);
      return;
    }
  }
  throw new Error(noAnswerText);
}

export function createLockHeader(entry, statusText, hint = '') {
  const element = document.createElement('section');
  element.className = 'lock-header';
  element.innerHTML = '<img alt="" /><b></b><p role="status"></p><p class="quiet"></p>';
  element.querySelector('img').src = toSimulatorUrl(entry?.Resources?.DeviceAddIcon);
  element.querySelector('b').textContent = entry ? getText(entry, 'ProductName') : '';
  element.querySelector('[role]').textContent = statusText;
  element.querySelector('.quiet').textContent = hint;
  return element;
}

export function createSpinner() {
  const element = document.createElement('div');
  element.className = 'spinner';
  return element;
}
