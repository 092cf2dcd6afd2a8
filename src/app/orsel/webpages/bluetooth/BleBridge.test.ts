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

type Message = Readonly<Record<string, unknown>>;

function openPairing() {
  const { world } = simulated;
  const peripheral = new PairingPeripheral(
    getGeneralLock(world.lock({ model: 'H1R', isNew: true })),
  );
  bleCentral(world).add(peripheral);
  const page = openWebPage(createPageStore({ type: webPages.WEB_VIEW_TYPE.BLE_PAIRING }));
  const messages = page.answers as unknown as Message[];
  const requestAnswer = async (action: string, params?: object) => {
    const requestId = `${action} ${messages.length}`;
    page.postMessage(JSON.stringify({ type: 'BLE_ACTION', action, requestId, params }));
    const isAnswer = (message: Message) => message.requestId === requestId;
    await waitUntil(() => messages.some(isAnswer));
    const { success, data, error } = messages.find(isAnswer) ?? {};
    return success ? data : error;
  };
  /** Also removes the event, so that the next call waits for another one. */
  const waitForEvent = async (name: string) => {
    const isEvent = (message: Message) => message.event === name;
    await waitUntil(() => messages.some(isEvent));
    const index = messages.findIndex(isEvent);
    return messages.splice(index, 1)[0]?.data;
  };
  return {
    ...page,
    peripheral,
    deviceId: peripheral.id,
    requestAnswer,
    waitForEvent,
    central: bleCentral(world),
  };
}

const { SERVICE_UUID: serviceId, CHARACTERISTIC } = BLE_GATT;
const writable = { serviceId, characteristicId: CHARACTERISTIC.WRITE };
// Pages can write UUIDs in upper case.
const notifiable = { serviceId: serviceId.toUpperCase(), characteristicId: CHARACTERISTIC.NOTIFY };

test('finds a device, connects to it, exchanges data, and disconnects when the page closes', async () => {
  const { peripheral, deviceId, requestAnswer, waitForEvent, central, unmount } = openPairing();
  expect(await requestAnswer('openBluetoothAdapter')).toEqual({});
  expect(await requestAnswer('startBluetoothDevicesDiscovery', {})).toEqual({});
  expect(await requestAnswer('startBluetoothDevicesDiscovery', {})).toEqual({});
  expect(await waitForEvent('deviceFound')).toMatchObject({
    devices: [{ deviceId, name: peripheral.name }],
  });
  expect(await requestAnswer('getBluetoothAdapterState')).toEqual({
    available: true,
    discovering: true,
  });
  await requestAnswer('stopBluetoothDevicesDiscovery');

  const connect = () => requestAnswer('createBLEConnection', { deviceId });
  // The second request shares the connection of the first.
  expect(await Promise.all([connect(), connect()])).toEqual([{}, {}]);
  expect(await waitForEvent('connectionStateChange')).toEqual({ deviceId, connected: true });
  const services = { services: [{ uuid: serviceId, isPrimary: true }] };
  expect(await requestAnswer('getBLEDeviceServices', { deviceId })).toEqual(services);
  await requestAnswer('notifyBLECharacteristicValueChange', {
    deviceId,
    ...notifiable,
    state: true,
  });
  const value = Buffer.of(CMD.GET_LOCK_INFO).toString('base64');
  expect(
    await requestAnswer('writeBLECharacteristicValue', { deviceId, ...writable, value }),
  ).toEqual({});
  const received = Object(await waitForEvent('dataReceived'));
  expect(received).toMatchObject({ deviceId, ...notifiable });
  // The first byte is the code of the answer.
  expect(Buffer.from(received.value, 'base64').toString('utf8', 1)).toContain(
    peripheral.generalLock.deviceId,
  );

  central.dropConnection();
  expect(await waitForEvent('connectionStateChange')).toEqual({ deviceId, connected: false });
  expect(await requestAnswer('getBLEDeviceServices', { deviceId })).toMatchObject({
    message: '设备未连接',
  });
  await connect();
  unmount();
  await waitUntil(() => !central.connectedPeripheral);
});

test('returns the reason for each failed request', async () => {
  const { deviceId, requestAnswer, unmount } = openPairing();
  const failure = (message: string, code = -1) => ({ code, message });
  expect(await requestAnswer('pair')).toEqual(failure('Unknown action: pair'));
  expect(await requestAnswer('createBLEConnection', {})).toEqual(failure('deviceId 参数缺失'));
  // 204: the phone can't find the device.
  expect(await requestAnswer('createBLEConnection', { deviceId: '?' })).toMatchObject({
    code: 204,
  });
  expect(await requestAnswer('closeBLEConnection', {})).toEqual({});
  await requestAnswer('createBLEConnection', { deviceId });
  const write = (target: object) =>
    requestAnswer('writeBLECharacteristicValue', { deviceId, value: 'AQ==', ...target });
  expect(await write({ ...writable, deviceId: '?' })).toEqual(failure('设备未连接'));
  expect(await write({ ...writable, serviceId: '?' })).toEqual(failure('服务不存在'));
  expect(await write({ ...writable, characteristicId: '?' })).toEqual(failure('特征值不存在'));
  expect(await write(notifiable)).toEqual(failure('特征值不支持写入操作'));
  expect(await write({ serviceId })).toEqual(failure('写入特征值失败'));
  unmount();
});

test.each([
  ['off', 10_001, 'bluetooth_not_enabled'],
  ['missing', 10_002, 'bluetooth_not_enabled'],
  ['forbidden', 10_003, 'permission_denied'],
])('reports that Bluetooth is %s, with the code %i', async (state, code, type) => {
  const { requestAnswer, unmount } = openPairing();
  const { world } = simulated;
  bluetooth(world).on = state !== 'off';
  bluetooth(world).isSupported = state !== 'missing';
  if (state === 'forbidden') {
    world.phone.refusedPermissions.add('android.permission.BLUETOOTH_SCAN');
  }
  expect(await requestAnswer('openBluetoothAdapter')).toMatchObject({ code, type });
  unmount();
});

test('asks the user of an older Android phone to turn on location services', async () => {
  const { phone } = simulated.world;
  phone.properties = { ...phone.properties, apiLevel: 30 };
  await simulated.restartApp();
  const { requestAnswer, unmount } = openPairing();
  location(simulated.world).on = false;
  expect(await requestAnswer('openBluetoothAdapter')).toEqual({
    code: -1,
    message: '请开启定位服务后重试',
  });
  location(simulated.world).on = true;
  expect(await requestAnswer('openBluetoothAdapter')).toEqual({});
  unmount();
});

test('leaves no connection behind if the page closes while the phone is connecting', async () => {
  const { world } = simulated;
  const { postMessage, deviceId, unmount, central } = openPairing();
  const params = { deviceId };
  postMessage(JSON.stringify({ type: 'BLE_ACTION', action: 'createBLEConnection', params }));
  await new Promise(setImmediate);
  unmount();
  await world.events.next('world', ({ title }) => title.startsWith('The phone is disconnected'));
  expect(central.connectedPeripheral).toBeUndefined();
});
