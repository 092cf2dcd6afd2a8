import { bleCentral } from '../BleCentral';
import { facility } from '../PhoneModule';

export const bleCentralModule = facility('BleCentral', (world) => ({
  state: () => bleCentral(world).state,
  startScan: (duplicates) => bleCentral(world).startScan(duplicates),
  stopScan: () => bleCentral(world).stopScan(),
  connect: (deviceId) => bleCentral(world).connect(deviceId),
  disconnect: (deviceId) => bleCentral(world).disconnect(deviceId),
  discover: (deviceId) => bleCentral(world).servicesOf(deviceId),
  characteristics: (deviceId, service) => bleCentral(world).characteristicsOf(deviceId, service),
  write: (target, value) => bleCentral(world).write(target, value),
  setNotificationsEnabled: (target, isEnabled) =>
    bleCentral(world).setNotificationsEnabled(target, isEnabled),
}));
