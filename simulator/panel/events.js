// What happened: on the phone, and in the cloud.

import { find, make, timeOf } from './dom.js';
import { keepCaret, use } from './phone.js';
import { inWorld } from './world.js';

/** Also the messages that the app gets without the person's knowing. */
const isInCloud = ({ kind, notice }) =>
  ['call', 'trouble'].includes(kind) || (kind === 'push' && !notice);
/** Nothing that the phone itself shows. */
const quiet = new Set(['world', 'app']);
const events = [];
let tab = 'phone';

export function addEvent(event) {
  events.push(event);
  drawEvents();
}

function drawEvents() {
  const shown = events.filter((event) => (tab === 'cloud') === isInCloud(event));
  find('events').replaceChildren(...shown.slice(-80).reverse().map(drawEvent));
  find('welcome').hidden = shown.length > 0 || tab === 'cloud';
  find('no-calls').hidden = shown.length > 0 || tab === 'phone';
  for (const button of document.querySelectorAll('.tab')) {
    button.ariaSelected = String(button.dataset.tab === tab);
  }
}

function drawEvent(event) {
  const { kind, title, time, text, code, notice, url } = event;
  return make(
    'li',
    { className: `card ${isInCloud(event) || quiet.has(kind) ? 'quiet' : ''} ${kind}` },
    make(
      'div',
      { className: 'top' },
      title,
      kind === 'call' && make('span', {}, text),
      make('time', {}, timeOf(time)),
    ),
    kind !== 'call' && text && make('p', {}, text),
    url && make('p', {}, make('a', { href: inWorld(url), target: '_blank' }, url)),
    (code || notice) &&
      make(
        'button',
        {
          className: 'code',
          type: 'button',
          title: code ? 'Use' : '',
          onmousedown: keepCaret,
          onclick: () => use(event),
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
