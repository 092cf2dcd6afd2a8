// The screen of a lock, with the picture that it shows to each user.

import { createElement, getById } from './dom.js';
import { onWorldChange, toSimulatorUrl, world } from './world.js';

const createGreeting = ({ name, pictures }) =>
  createElement(
    'li',
    {},
    createElement(
      'div',
      { className: 'greeting', role: 'img', ariaLabel: name },
      ...pictures.map((url) => createElement('img', { src: toSimulatorUrl(url), alt: '' })),
    ),
    name,
  );

onWorldChange((previous) => {
  const { lockScreen } = world;
  if (JSON.stringify(previous?.lockScreen) === JSON.stringify(lockScreen)) {
    return;
  }
  const view = getById('lock-screen');
  view.hidden = !lockScreen;
  if (lockScreen) {
    const { title, greetings } = lockScreen;
    view.replaceChildren(
      createElement('figcaption', {}, `Shown on the screen of ${title}`),
      createElement('ul', { className: 'card' }, ...greetings.map(createGreeting)),
    );
  }
});
