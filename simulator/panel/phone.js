// The phone: the app in its frame, and what the phone itself shows around and over it.

import { find, make, timeOf } from './dom.js';
import { act, id, whenChanged, world } from './world.js';

export async function openApp() {
  cover('The app is starting …');
  // Until the bundler listens, the frame would only show the browser's own complaint.
  while (!(await fetch(world.app, { mode: 'no-cors' }).catch(() => false))) {
    cover(`Waiting for the app at ${world.app}`);
    await new Promise((again) => setTimeout(again, 700));
  }
  find('app').onload = () => {
    find('cover').hidden = true;
  };
  find('app').src = `${world.app}/?world=${id}&simulator=${location.origin}`;
}

/** `open` brings the app back, where a person can. */
function cover(text, open) {
  find('cover').hidden = false;
  find('cover-text').textContent = text;
  find('open').hidden = !open;
  find('open').onclick = open;
}

export function closeApp() {
  find('app').onload = null;
  find('app').src = 'about:blank';
  cover('The app is closed.', openApp);
}

let bannerTimer;
export function showBanner(event) {
  const banner = find('banner');
  const hint = event.code ? 'Use the code' : event.notice && 'Open';
  banner.replaceChildren(
    make('strong', {}, event.title),
    make('div', {}, event.text ?? ''),
    ...(hint ? [make('small', {}, hint)] : []),
  );
  banner.hidden = true;
  void banner.offsetWidth; // Starts the animation anew.
  banner.hidden = false;
  banner.onclick = () => {
    banner.hidden = true;
    use(event);
  };
  clearTimeout(bannerTimer);
  bannerTimer = setTimeout(() => {
    banner.hidden = true;
  }, 9000);
}

/** A touch on the phone's own surfaces leaves the caret where it is in the app. */
export const keepCaret = (event) => event.preventDefault();
find('banner').onmousedown = keepCaret;

/** What a person does with a thing that the phone received. */
export function use({ code, notice }) {
  if (notice) {
    act('tapNotification', { notice });
  }
  if (!code) {
    return;
  }
  // The keyboard types it where a code is asked for; elsewhere it can be pasted.
  act('takeCode', { code });
  navigator.clipboard.writeText(code);
}

whenChanged((former) => {
  const { os, statusBarHeight, appState } = world.phone;
  if (appState === 'background') {
    cover('Other apps are in front.', () => act('showApp', { state: 'active' }));
  } else if (former?.phone.appState === 'background') {
    find('cover').hidden = true;
  }
  find('bar').style.height = `${statusBarHeight}px`;
  find('waves').style.opacity = world.online ? 1 : 0.25;
  find('home').hidden = os !== 'ios';
});

/** What the camera could see. Without a prompt it is the app that shows the picture, below its header. */
whenChanged((former) => {
  const { scanner } = world;
  if (JSON.stringify(former?.scanner) === JSON.stringify(scanner)) {
    return;
  }
  const view = find('scanner');
  view.hidden = !scanner;
  if (!scanner) {
    return;
  }
  const { prompt, codes } = scanner;
  const isPage = prompt !== undefined;
  view.classList.toggle('page', isPage);
  const makeButton = (title, onclick) =>
    make('button', { className: 'aim', type: 'button', onclick }, title);
  const toCode = ({ title, code }) => makeButton(title, () => act('holdCode', { code }));
  view.replaceChildren(
    ...(isPage ? [make('p', { className: 'prompt' }, prompt)] : []),
    make('p', {}, 'Point the phone at'),
    ...codes.map(toCode),
    ...(isPage ? [makeButton('Leave', () => act('leaveScanner'))] : []),
  );
});

/** The app says whether its screen wants light or dark signs in the status bar. */
addEventListener('message', ({ source, data }) => {
  if (source === find('app').contentWindow && data?.barStyle) {
    find('bar').classList.toggle('light', data.barStyle === 'light-content');
  }
});

/** On whole pixels: between them, the edges of the app's page let the ground through. */
function fitWindow() {
  const width = Math.floor(399 * Math.min(1, (innerHeight - 32) / 836));
  document.body.style.setProperty('--scale', width / 399);
  const stage = document.querySelector('.stage');
  stage.style.translate = 'none';
  const { left, top } = stage.getBoundingClientRect();
  stage.style.translate = `${Math.round(left) - left}px ${Math.round(top) - top}px`;
}
addEventListener('resize', fitWindow);
fitWindow();

const tick = () => {
  find('clock').textContent = timeOf(Date.now());
};
setInterval(tick, 5000);
tick();
