// The phone: the app in an iframe, and the phone's own user interface around and above it.

import { createElement, formatTime, getById } from './dom.js';
import { onWorldChange, runAction, world, worldId } from './world.js';

export async function openApp() {
  showCover('The app is starting …');
  // Before the bundler is ready, the iframe would only show a browser error.
  while (!(await fetch(world.app, { mode: 'no-cors' }).catch(() => false))) {
    showCover(`Waiting for the app at ${world.app}`);
    await new Promise((resolve) => setTimeout(resolve, 700));
  }
  getById('app').onload = () => {
    getById('cover').hidden = true;
  };
  getById('app').src = `${world.app}/?world=${worldId}&simulator=${location.origin}`;
}

/** Covers the app with a text. If `open` is given, adds a button that calls it. */
function showCover(text, open) {
  getById('cover').hidden = false;
  getById('cover-text').textContent = text;
  getById('open').hidden = !open;
  getById('open').onclick = open;
}

export function closeApp() {
  getById('app').onload = null;
  getById('app').src = 'about:blank';
  showCover('The app is closed.', openApp);
}

let bannerTimer;
export function showBanner(event) {
  const banner = getById('banner');
  const hint = event.code ? 'Use the code' : event.notice && 'Open';
  banner.replaceChildren(
    createElement('strong', {}, event.title),
    createElement('div', {}, event.text ?? ''),
    ...(hint ? [createElement('small', {}, hint)] : []),
  );
  banner.hidden = true;
  void banner.offsetWidth; // Forces a reflow, which restarts the animation.
  banner.hidden = false;
  banner.onclick = () => {
    banner.hidden = true;
    handleTap(event);
  };
  clearTimeout(bannerTimer);
  bannerTimer = setTimeout(() => {
    banner.hidden = true;
  }, 9000);
}

/** Clicks outside the app must not take the focus from its text field. */
export const keepFocus = (event) => event.preventDefault();
getById('banner').onmousedown = keepFocus;

/** Called when the user taps a notification or an SMS. `notice` is the notification's data for the app. */
export function handleTap({ code, notice }) {
  if (notice) {
    runAction('tapNotification', { notice });
  }
  if (!code) {
    return;
  }
  // The keyboard enters the code if a field for codes has the focus. Otherwise the user can paste it.
  runAction('takeCode', { code });
  navigator.clipboard.writeText(code);
}

onWorldChange((previous) => {
  const { os, statusBarHeight, appState } = world.phone;
  if (appState === 'background') {
    showCover('The app is in the background.', () => runAction('showApp', { state: 'active' }));
  } else if (previous?.phone.appState === 'background') {
    getById('cover').hidden = true;
  }
  // The status bar, its Wi-Fi icon, and the home indicator of iPhones.
  getById('bar').style.height = `${statusBarHeight}px`;
  getById('waves').style.opacity = world.online ? 1 : 0.25;
  getById('home').hidden = os !== 'ios';
});

/**
 * Lists the QR codes that can be scanned. With a prompt, the scanner is a full-screen page of the phone,
 * otherwise it is part of an app screen.
 */
onWorldChange((previous) => {
  const { scanner } = world;
  if (JSON.stringify(previous?.scanner) === JSON.stringify(scanner)) {
    return;
  }
  const view = getById('scanner');
  view.hidden = !scanner;
  if (!scanner) {
    return;
  }
  const { prompt, codes } = scanner;
  const isPhonePage = prompt !== undefined;
  view.classList.toggle('page', isPhonePage);
  const createButton = (title, onclick) =>
    createElement('button', { className: 'scan-target', type: 'button', onclick }, title);
  const createCodeButton = ({ title, code }) =>
    createButton(title, () => runAction('holdCode', { code }));
  view.replaceChildren(
    ...(isPhonePage ? [createElement('p', { className: 'prompt' }, prompt)] : []),
    createElement('p', {}, 'Scan:'),
    ...codes.map(createCodeButton),
    ...(isPhonePage ? [createButton('Close', () => runAction('leaveScanner'))] : []),
  );
});

/** The app sends the color of the status bar's icons. */
addEventListener('message', ({ source, data }) => {
  if (source === getById('app').contentWindow && data?.barStyle) {
    getById('bar').classList.toggle('light', data.barStyle === 'light-content');
  }
});

/**
 * Scales the phone to the window, and aligns it to whole pixels. Otherwise the background would show
 * through at the edges of the iframe.
 */
function fitWindow() {
  // The phone measures 399 × 836 pixels (style.css), with a margin of 16 pixels.
  const width = Math.floor(399 * Math.min(1, (innerHeight - 32) / 836));
  document.body.style.setProperty('--scale', width / 399);
  const stage = document.querySelector('.stage');
  stage.style.translate = 'none';
  const { left, top } = stage.getBoundingClientRect();
  stage.style.translate = `${Math.round(left) - left}px ${Math.round(top) - top}px`;
}
addEventListener('resize', fitWindow);
fitWindow();

const updateClock = () => {
  getById('clock').textContent = formatTime(Date.now());
};
setInterval(updateClock, 5000);
updateClock();
