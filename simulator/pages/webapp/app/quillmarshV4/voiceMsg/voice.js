// Buttons that record and play voice messages.
import { commonTexts, confirm } from './page.js';

/** The app can't stop a recording that has just started. */
const MIN_DURATION_MS = 1000;
const MAX_DURATION_MS = 30_000;

const paths = {
  microphone:
    'M12,2A3,3 0 0,1 15,5V11A3,3 0 0,1 12,14A3,3 0 0,1 9,11V5A3,3 0 0,1 12,2M19,11C19,14.53 16.39,17.44 13,17.93V21H11V17.93C7.61,17.44 5,14.53 5,11H7A5,5 0 0,0 12,16A5,5 0 0,0 17,11H19Z',
  stop: 'M18,18H6V6H18V18Z',
  play: 'M8,5.14V19.14L19,12.14L8,5.14Z',
};

export const renderIcon = (name) => `<svg viewBox="0 0 24 24"><path d="${paths[name]}" /></svg>`;

export const formatSeconds = (milliseconds) => `${Math.max(1, Math.round(milliseconds / 1000))}″`;

/**
 * Returns the data of a response. Throws if the request has failed. `isShownByApp`: the app shows this error
 * itself.
 */
export function getResult({ retCode, data }, isShownByApp = false) {
  if (retCode !== 0) {
    const reason = typeof data === 'string' && data ? data : commonTexts.failed;
    throw Object.assign(new Error(reason), { isShownByApp });
  }
  return data;
}

export const showError = ({ isShownByApp, message }) =>
  isShownByApp || confirm(message, commonTexts.ok);

/**
 * Creates a button that starts and stops a recording. `start` and `stop` control the app's recorder. `onEnd`
 * receives { path, duration }, with the duration in milliseconds.
 */
export function createRecordButton({ texts, start, stop, onStart, onEnd }) {
  const element = document.createElement('section');
  element.className = 'record';
  element.innerHTML = `<p role="status"></p><button>${renderIcon('microphone')}</button>`;
  const [status, button] = element.children;
  let startTime;
  let interval;

  const showIdle = () => {
    clearInterval(interval);
    startTime = undefined;
    element.classList.remove('on');
    button.innerHTML = renderIcon('microphone');
    button.ariaLabel = texts.speak;
    status.textContent = texts.speakNote;
  };

  async function startRecording() {
    button.disabled = true;
    try {
      onStart?.();
      await start();
      startTime = Date.now();
      element.classList.add('on');
      button.innerHTML = renderIcon('stop');
      button.ariaLabel = texts.end;
      status.textContent = texts.listening;
      interval = setInterval(() => {
        const length = Date.now() - startTime;
        status.textContent = `${texts.listening} ${formatSeconds(length)}`;
        button.disabled = length < MIN_DURATION_MS;
        if (length >= MAX_DURATION_MS) {
          stopRecording();
        }
      }, 200);
    } catch (error) {
      showIdle();
      button.disabled = false;
      showError(error);
    }
  }

  async function stopRecording() {
    const duration = Date.now() - startTime;
    showIdle();
    try {
      onEnd({ path: await stop(), duration });
    } catch (error) {
      showError(error);
    }
  }

  button.addEventListener('click', () => (startTime ? stopRecording() : startRecording()));
  showIdle();
  return element;
}

/** Set by the button whose recording is playing. */
let stopCurrentPlayback = () => {};

/**
 * Creates a button that plays and stops a recording. `length` is the duration in milliseconds, shown while
 * nothing plays. `play` starts the playback and resolves with the exact duration.
 */
export function createPlayButton({ label, length, play, stop }) {
  const button = document.createElement('button');
  button.className = 'bubble';
  button.ariaLabel = label;
  let timer;
  const showIdle = () => {
    clearTimeout(timer);
    timer = undefined;
    button.classList.remove('on');
    button.innerHTML = `${renderIcon('play')}<i></i><span>${length ? formatSeconds(length) : ''}</span>`;
  };
  button.addEventListener('click', async () => {
    if (timer) {
      showIdle();
      stop();
      return;
    }
    stopCurrentPlayback();
    button.disabled = true;
    try {
      const duration = await play();
      button.classList.add('on');
      button.innerHTML = `${renderIcon('stop')}<i></i><span>${formatSeconds(duration)}</span>`;
      timer = setTimeout(showIdle, duration);
      stopCurrentPlayback = () => {
        if (timer) {
          showIdle();
          stop();
        }
      };
    } catch (error) {
      showError(error);
    }
    button.disabled = false;
  });
  showIdle();
  return button;
}

export const stopPlayback = () => stopCurrentPlayback();
