import './actions.js';
import { find } from './dom.js';
import { addEvent } from './events.js';
import './lockScreen.js';
import { closeApp, openApp, showBanner } from './phone.js';
import { place, refresh, refreshSoon, world } from './world.js';

await refresh();
find('log').href = `${place}/log`;
find('gallery').href = `${world.app}/gallery?simulator=${location.origin}`;
openApp();

// The list begins with all that happened before this page was opened.
const { lastEvent } = world;
const stream = new EventSource(`${place}/events`);
stream.onopen = refresh;
stream.onmessage = ({ data }) => {
  const event = JSON.parse(data);
  addEvent(event);
  if (event.id <= lastEvent) {
    return;
  }
  if (event.app === 'restart') {
    openApp();
  }
  if (event.app === 'closed') {
    closeApp();
  }
  if (event.code || event.notice) {
    showBanner(event);
  }
  refreshSoon();
};
