// The screen of a lock, with the pictures that greet its people.

import { find, make } from './dom.js';
import { inWorld, whenChanged, world } from './world.js';

/** A lock draws its own pictures in strips. */
const drawGreeting = ({ name, pictures }) =>
  make(
    'li',
    {},
    make(
      'div',
      { className: 'greeting', role: 'img', ariaLabel: name },
      ...pictures.map((url) => make('img', { src: inWorld(url), alt: '' })),
    ),
    name,
  );

whenChanged((former) => {
  const { lockScreen } = world;
  if (JSON.stringify(former?.lockScreen) === JSON.stringify(lockScreen)) {
    return;
  }
  const view = find('lock-screen');
  view.hidden = !lockScreen;
  if (lockScreen) {
    const { title, greetings } = lockScreen;
    view.replaceChildren(
      make('figcaption', {}, `The screen of ${title} greets`),
      make('ul', { className: 'card' }, ...greetings.map(drawGreeting)),
    );
  }
});
