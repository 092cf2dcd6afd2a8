// How pages let somebody speak, and hear what was said.
import { common, question } from './page.js';

/** What the app doesn't end sooner, because nobody can have said anything by then. */
const SHORTEST = 1000;
const LONGEST = 30_000;

const paths = {
  microphone:
    'M12,2A3,3 0 0,1 15,5V11A3,3 0 0,1 12,14A3,3 0 0,1 9,11V5A3,3 0 0,1 12,2M19,11C19,14.53 16.39,17.44 13,17.93V21H11V17.93C7.61,17.44 5,14.53 5,11H7A5,5 0 0,0 12,16A5,5 0 0,0 17,11H19Z',
  stop: 'M18,18H6V6H18V18Z',
  play: 'M8,5.14V19.14L19,12.14L8,5.14Z',
};

export const icon = (name) => `<svg viewBox="0 0 24 24"><path d="${paths[name]}" /></svg>`;

export const seconds = (milliseconds) => `${Math.max(1, Math.round(milliseconds / 1000))}″`;

/** What the app's answer holds. `isTold`: the app itself says on the screen why it failed. */
export function answered({ retCode, data }, isTold = false) {
  if (retCode !== 0) {
    const reason = typeof data === 'string' && data ? data : common.failed;
    throw Object.assign(new Error(reason), { isTold });
  }
  return data;
}

/** Says why something failed, unless the app does. */
export const tellFailure = ({ isTold, message }) => isTold || question(message, common.ok);

/**
 * The round button: one tap begins, the next one ends. `start` and `stop` ask the app, `onEnd` gets the
 * recording { path, duration }, in milliseconds.
 */
export function recordButton({ words, start, stop, onStart, onEnd }) {
  const part = document.createElement('section');
  part.className = 'record';
  part.innerHTML = `<p role="status"></p><button>${icon('microphone')}</button>`;
  const [status, button] = part.children;
  let since;
  let clock;

  const rest = () => {
    clearInterval(clock);
    since = undefined;
    part.classList.remove('on');
    button.innerHTML = icon('microphone');
    button.ariaLabel = words.speak;
    status.textContent = words.speakNote;
  };

  async function begin() {
    button.disabled = true;
    try {
      onStart?.();
      await start();
      since = Date.now();
      part.classList.add('on');
      button.innerHTML = icon('stop');
      button.ariaLabel = words.end;
      status.textContent = words.listening;
      clock = setInterval(() => {
        const length = Date.now() - since;
        status.textContent = `${words.listening} ${seconds(length)}`;
        button.disabled = length < SHORTEST;
        if (length >= LONGEST) {
          end();
        }
      }, 200);
    } catch (error) {
      rest();
      button.disabled = false;
      tellFailure(error);
    }
  }

  async function end() {
    const duration = Date.now() - since;
    rest();
    try {
      onEnd({ path: await stop(), duration });
    } catch (error) {
      tellFailure(error);
    }
  }

  button.addEventListener('click', () => (since ? end() : begin()));
  rest();
  return part;
}

let quiet = () => {};

/**
 * Something said, to be heard with a tap and stopped with another. `play` gives its length in
 * milliseconds once it begins.
 */
export function bubble({ label, length, play, stop }) {
  const button = document.createElement('button');
  button.className = 'bubble';
  button.ariaLabel = label;
  let timer;
  const rest = () => {
    clearTimeout(timer);
    timer = undefined;
    button.classList.remove('on');
    button.innerHTML = `${icon('play')}<i></i><span>${length ? seconds(length) : ''}</span>`;
  };
  button.addEventListener('click', async () => {
    if (timer) {
      rest();
      stop();
      return;
    }
    quiet();
    button.disabled = true;
    try {
      const duration = await play();
      button.classList.add('on');
      button.innerHTML = `${icon('stop')}<i></i><span>${seconds(duration)}</span>`;
      timer = setTimeout(rest, duration);
      quiet = () => {
        if (timer) {
          rest();
          stop();
        }
      };
    } catch (error) {
      tellFailure(error);
    }
    button.disabled = false;
  });
  rest();
  return button;
}

export const hush = () => quiet();
