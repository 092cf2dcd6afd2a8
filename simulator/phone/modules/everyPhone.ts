import { openPage } from '../openPage';
import { facility } from '../PhoneModule';

export const connectivity = facility('Connectivity', ({ phone }) => ({
  fetch: () => ({ isConnected: phone.online }),
}));

export const backKey = facility('BackKey', ({ phone }) => ({
  leaveApp() {
    phone.appState = 'background';
  },
}));

export const links = facility('Links', (world) => ({
  canOpenURL: () => true,
  openURL(address) {
    if (/^https?:/.test(address)) {
      world.events.add({ kind: 'link', title: 'Opened in the browser', address });
    } else {
      openPage(world, address);
    }
  },
}));
