import './actions.js';
import { getById } from './dom.js';
import { addEvent } from './events.js';
import './lockScreen.js';
import { closeApp, openApp, showBanner } from './phone.js';
import { refresh, scheduleRefresh, world, worldPath } from './world.js';

await refresh();
getById('log').href = `${worldPath}/log`;
getById('gallery').href = `${world.app}/gallery?simulator=${location.origin}`;
openApp();

// The stream starts with past events. They are listed, but have no other effect.
const { lastEvent } = world;
const stream = new EventSource(`${worldPath}/events`);
// Also runs after a reconnect, when the simulator may have been restarted.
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
  scheduleRefresh();
};
