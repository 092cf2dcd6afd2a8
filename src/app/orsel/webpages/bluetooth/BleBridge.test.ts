import { webPages } from '@orsel/foundation/constants/webPages';
import { openWebPage } from '@orsel/testing/openWebPage';
import { waitUntil } from '@orsel/testing/waitUntil';
import { getGeneralLock } from '@simulator/devices/general/generalLocks';
import { PairingPeripheral } from '@simulator/devices/general/PairingPeripheral';
import { bleCentral } from '@simulator/phone/BleCentral';
import { bluetooth } from '@simulator/phone/Bluetooth';
import { location } from '@simulator/phone/location';
import { simulatedWorld } from '@simulator/testing';
import { createPageStore } from '../pageStores';
import { BLE_GATT, CMD } from './pairingProtocol';

const simulated = simulatedWorld();

type Heard = Readonly<Record<string, unknown>>;

/** A new lock waits nearby, and a page speaks with the phone's Bluetooth. */
function openPairing() {
  const { world } = simulated;
  const port = new PairingPeripheral(getGeneralLock(world.lock({ model: 'H1R', isNew: true })));
  bleCentral(world).add(port);
  const page = openWebPage(createPageStore({ type: webPages.WEB_VIEW_TYPE.BLE_PAIRING }));
  const heard = page.answers as unknown as Heard[];
  const ask = async (action: string, params?: object) => {
    const requestId = `${action} ${heard.length}`;
    page.post(JSON.stringify({ type: 'BLE_ACTION', action, requestId, params }));
    const isAnswer = (message: Heard) => message.requestId === requestId;
    await waitUntil(() => heard.some(isAnswer));
    const { success, data, error } = heard.find(isAnswer) ?? {};
    return success ? data : error;
  };
  const event = async (name: string) => {
    const isMeant = (message: Heard) => message.event === name;
    await waitUntil(() => heard.some(isMeant));
    const index = heard.findIndex(isMeant);
    return heard.splice(index, 1)[0]?.data;
  };
  return { ...page, port, deviceId: port.id, ask, event, central: bleCentral(world) };
}

const { SERVICE_UUID: serviceId, CHARACTERISTIC } = BLE_GATT;
const writable = { serviceId, characteristicId: CHARACTERISTIC.WRITE };
const audible = { serviceId: serviceId.toUpperCase(), characteristicId: CHARACTERISTIC.NOTIFY };

test('a device is found, connected, asked, lost, and let go with the page', async () => {
  const { port, deviceId, ask, event, central, close } = openPairing();
  expect(await ask('openBluetoothAdapter')).toEqual({});
  expect(await ask('startBluetoothDevicesDiscovery', {})).toEqual({});
  expect(await ask('startBluetoothDevicesDiscovery', {})).toEqual({});
  expect(await event('deviceFound')).toMatchObject({ devices: [{ deviceId, name: port.name }] });
  expect(await ask('getBluetoothAdapterState')).toEqual({ available: true, discovering: true });
  await ask('stopBluetoothDevicesDiscovery');

  const connect = () => ask('createBLEConnection', { deviceId });
  // A second request while the first is on its way shares the connection.
  expect(await Promise.all([connect(), connect()])).toEqual([{}, {}]);
  expect(await event('connectionStateChange')).toEqual({ deviceId, connected: true });
  const services = { services: [{ uuid: serviceId, isPrimary: true }] };
  expect(await ask('getBLEDeviceServices', { deviceId })).toEqual(services);
  await ask('notifyBLECharacteristicValueChange', { deviceId, ...audible, state: true });
  const value = Buffer.of(CMD.GET_LOCK_INFO).toString('base64');
  expect(await ask('writeBLECharacteristicValue', { deviceId, ...writable, value })).toEqual({});
  const told = Object(await event('dataReceived'));
  expect(told).toMatchObject({ deviceId, ...audible });
  expect(Buffer.from(told.value, 'base64').toString('utf8', 1)).toContain(
    port.generalLock.deviceId,
  );

  central.dropConnection();
  expect(await event('connectionStateChange')).toEqual({ deviceId, connected: false });
  expect(await ask('getBLEDeviceServices', { deviceId })).toMatchObject({ message: '设备未连接' });
  await connect();
  close();
  await waitUntil(() => !central.peripheral);
});

test('what cannot be done is told with its reason', async () => {
  const { deviceId, ask, close } = openPairing();
  const failure = (message: string, code = -1) => ({ code, message });
  expect(await ask('pair')).toEqual(failure('Unknown action: pair'));
  expect(await ask('createBLEConnection', {})).toEqual(failure('deviceId 参数缺失'));
  expect(await ask('createBLEConnection', { deviceId: '?' })).toMatchObject({ code: 204 });
  expect(await ask('closeBLEConnection', {})).toEqual({});
  await ask('createBLEConnection', { deviceId });
  const write = (target: object) =>
    ask('writeBLECharacteristicValue', { deviceId, value: 'AQ==', ...target });
  expect(await write({ ...writable, deviceId: '?' })).toEqual(failure('设备未连接'));
  expect(await write({ ...writable, serviceId: '?' })).toEqual(failure('服务不存在'));
  expect(await write({ ...writable, characteristicId: '?' })).toEqual(failure('特征值不存在'));
  expect(await write(audible)).toEqual(failure('特征值不支持写入操作'));
  expect(await write({ serviceId })).toEqual(failure('写入特征值失败'));
  close();
});

test.each([
  ['off', 10_001, 'bluetooth_not_enabled'],
  ['missing', 10_002, 'bluetooth_not_enabled'],
  ['forbidden', 10_003, 'permission_denied'],
])('Bluetooth that is %s is told as %i', async (state, code, type) => {
  const { ask, close } = openPairing();
  const { world } = simulated;
  bluetooth(world).on = state !== 'off';
  bluetooth(world).exists = state !== 'missing';
  if (state === 'forbidden') {
    world.phone.refusedPermissions.add('android.permission.BLUETOOTH_SCAN');
  }
  expect(await ask('openBluetoothAdapter')).toMatchObject({ code, type });
  close();
});

test('an older Android phone, which finds nothing without its location, says so', async () => {
  const { phone } = simulated.world;
  phone.facts = { ...phone.facts, apiLevel: 30 };
  await simulated.restartApp();
  const { ask, close } = openPairing();
  location(simulated.world).on = false;
  expect(await ask('openBluetoothAdapter')).toEqual({ code: -1, message: '请开启定位服务后重试' });
  location(simulated.world).on = true;
  expect(await ask('openBluetoothAdapter')).toEqual({});
  close();
});

test('a page that closes while the phone connects leaves no connection behind', async () => {
  const { world } = simulated;
  const { post, deviceId, close, central } = openPairing();
  const params = { deviceId };
  post(JSON.stringify({ type: 'BLE_ACTION', action: 'createBLEConnection', params }));
  await new Promise(setImmediate);
  close();
  await world.events.next('world', ({ title }) => title.startsWith('The phone has lost'));
  expect(central.peripheral).toBeUndefined();
});
