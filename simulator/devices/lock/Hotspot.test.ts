import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { waitUntil } from '@orsel/testing/waitUntil';
import { simulatedWorld } from '../../testing';

const simulated = simulatedWorld();

test('restarts the hotspot on the new channel when the home router changes its channel', async () => {
  const { wifi } = simulated.world;
  const lock = simulated.world.lock({ model: 'H6R' });
  const sentCommands: number[] = [];
  lock.connect({ send: (command) => sentCommands.push(command), close: () => undefined });

  wifi.changeHomeChannel(11);
  expect(sentCommands).toEqual([ble.BLE_P_CMD_CLOSE_SOCKET_NOTI]);
  // A restarted hotspot has a number at the end of its name.
  await waitUntil(() => wifi.deviceNetworks.some(({ ssid }) => ssid.endsWith('_AP_1')));
  expect([lock.isConnected, wifi.deviceNetworks.length]).toEqual([false, 1]);
});
