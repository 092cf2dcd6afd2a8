// The list of events, with one tab for the phone and one for the cloud.

import { createElement, formatTime, getById } from './dom.js';
import { handleTap, keepFocus } from './phone.js';
import { toSimulatorUrl } from './world.js';

/** True for events of the tab "In the cloud". They include errors (`trouble`) and silent push messages. */
const isCloudEvent = ({ kind, notice }) =>
  ['call', 'trouble'].includes(kind) || (kind === 'push' && !notice);
/** Kinds of events that a real phone doesn't show. The tab "On the phone" shows them in grey. */
const mutedKinds = new Set(['world', 'app']);
const events = [];
let tab = 'phone';

export function addEvent(event) {
  events.push(event);
  drawEvents();
}

function drawEvents() {
  const shown = events.filter((event) => (tab === 'cloud') === isCloudEvent(event));
  getById('events').replaceChildren(...shown.slice(-80).reverse().map(createEventItem));
  getById('welcome').hidden = shown.length > 0 || tab === 'cloud';
  getById('no-calls').hidden = shown.length > 0 || tab === 'phone';
  for (const button of document.querySelectorAll('.tab')) {
    button.ariaSelected = String(button.dataset.tab === tab);
  }
}

function createEventItem(event) {
  const { kind, title, time, text, code, notice, url } = event;
  return createElement(
    'li',
    { className: `card ${isCloudEvent(event) || mutedKinds.has(kind) ? 'quiet' : ''} ${kind}` },
    createElement(
      'div',
      { className: 'top' },
      title,
      kind === 'call' && createElement('span', {}, text),
      createElement('time', {}, formatTime(time)),
    ),
    kind !== 'call' && text && createElement('p', {}, text),
    url &&
      createElement(
        'p',
        {},
        createElement('a', { href: toSimulatorUrl(url), target: '_blank' }, url),
      ),
    (code || notice) &&
      createElement(
        'button',
        {
          className: 'code',
          type: 'button',
          title: code ? 'Use' : '',
          onmousedown: keepFocus,
          onclick: () => handleTap(event),
        },
        code ?? 'Open',
      ),
  );
}

for (const button of document.querySelectorAll('.tab')) {
  button.onclick = () => {
    tab = button.dataset.tab;
    drawEvents();
  };
}
drawEvents();
