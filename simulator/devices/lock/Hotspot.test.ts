import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { waitUntil } from '@orsel/testing/waitUntil';
import { simulatedWorld } from '../../testing';

const simulated = simulatedWorld();

test('a lock that is managed on its own network takes it along when the router changes its channel', async () => {
  const { wifi } = simulated.world;
  const lock = simulated.world.lock({ model: 'H6R' });
  const said: number[] = [];
  lock.connect({ send: (command) => said.push(command), close: () => undefined });

  wifi.changeHomeChannel(11);
  expect(said).toEqual([ble.BLE_P_CMD_CLOSE_SOCKET_NOTI]);
  await waitUntil(() => wifi.deviceNetworks.some(({ ssid }) => ssid.endsWith('_AP_1')));
  expect([lock.isConnected, wifi.deviceNetworks.length]).toEqual([false, 1]);
});
