import { expo } from '../../../app.json';
import { openSystemPage } from '../openSystemPage';
import { facility } from '../PhoneModule';

export const connectivity = facility('Connectivity', ({ phone }) => ({
  fetch: () => ({ isConnected: phone.online }),
}));

export const backKey = facility('BackKey', ({ phone }) => ({
  leaveApp() {
    phone.appState = 'background';
  },
}));

/** On an iPhone, `canOpenURL` returns false for all schemes that the app hasn't declared. */
const declaredSchemes = ['http', 'https', ...expo.ios.infoPlist.LSApplicationQueriesSchemes];

export const links = facility('Links', (world) => ({
  canOpenURL: (url) =>
    world.phone.properties.os !== 'ios' || declaredSchemes.includes(url.split(':')[0] ?? ''),
  openURL(url) {
    if (/^https?:/.test(url)) {
      world.events.add({ kind: 'link', title: 'Opened in the browser', url });
    } else {
      openSystemPage(world, url);
    }
  },
}));
