import { bleCentral as central } from '../BleCentral';
import { facility } from '../PhoneModule';

export const bleCentral = facility('BleCentral', (world) => ({
  state: () => central(world).state,
  startScan: (duplicates) => central(world).startScan(duplicates),
  stopScan: () => central(world).stopScan(),
  connect: (deviceId) => central(world).connect(deviceId),
  disconnect: (deviceId) => central(world).disconnect(deviceId),
  discover: (deviceId) => central(world).servicesOf(deviceId),
  characteristics: (deviceId, service) => central(world).characteristicsOf(deviceId, service),
  write: (target, value) => central(world).write(target, value),
  setNotificationsEnabled: (target, isEnabled) =>
    central(world).setNotificationsEnabled(target, isEnabled),
}));
