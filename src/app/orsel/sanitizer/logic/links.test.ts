import { createDecipheriv } from 'node:crypto';
import { AccountController } from '@orsel/cloud/account/AccountController';
import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { cardFor } from '@orsel/testing/cardFor';
import { messageBroker } from '@simulator/net/MessageBroker';
import { sanitizerRadio } from '@simulator/phone/SanitizerRadio';
import { simulatedWorld } from '@simulator/testing';
import { BleConstant as ble } from './BleConstant';
import { BleService } from './BleService';
import { MqttService } from './MqttService';
import { SanitizerLocalController } from './SanitizerLocalController';
import type { SanitizerMessage } from './SanitizerMessage';
import { sendBleData } from './sending';

const { NONE, BLE_MODE, MQTT_MODE, BLE_AND_MQTT_MODE } = ble.MANAGEMENT_MODE;
const { CONNECT_DEVICE_TYPE_NORMAL, BIND_SUCCESS } = ble;

const simulated = simulatedWorld();
const sanitizers = () => SanitizerLocalController.getInstance();
const links = BleService.getInstance();
const broker = MqttService.getInstance();
beforeAll(() => links.init());
afterEach(clearCache);

/** What the next event of this name brings, if it fits. */
function next<Payload>(name: string, fits: (payload: Payload) => boolean = () => true) {
  return new Promise<Payload>((resolve) => {
    const listen = (payload: Payload) => {
      if (!fits(payload)) {
        return;
      }
      AppEventBus.removeListener(name, listen);
      resolve(payload);
    };
    AppEventBus.addListener(name, listen);
  });
}

const answer = <Code extends SanitizerMessage['cmd']>(code: Code) =>
  next<Extract<SanitizerMessage, { cmd: Code }>>(
    EventType.EVENT_TYPE_ON_BLE_RECEIVE_DATA,
    ({ cmd }) => cmd === code,
  );

/** Robin's sanitizer in its table base, and the phone that looks at it. */
async function atSanitizer() {
  const { world } = simulated;
  const sanitizer = world.sanitizer();
  const account = world.account('13800000001').owns(sanitizer);
  const card = await cardFor(world.signIn(account), sanitizer.row.deviceId ?? '');
  sanitizers().setDeviceInfo(card);
  return { world, sanitizer, card };
}

type Home = Awaited<ReturnType<typeof atSanitizer>>;

async function connectOverBle({ sanitizer, card }: Home) {
  const state = next<number>(EventType.EVENT_TYPE_ON_BLE_CONNECT_STATE);
  await links.connectDevice(card.macAddr, CONNECT_DEVICE_TYPE_NORMAL);
  expect(await state).toBe(BIND_SUCCESS);
  const question = answer(ble.CMD_GET_BIND_RANDOM_CODE_ACK);
  await sendBleData(ble.CMD_GET_BIND_RANDOM_CODE);
  const code = Buffer.from((await question).data.randomCode ?? '', 'hex');
  const cipher = createDecipheriv('aes-128-ecb', sanitizer.localKey, null).setAutoPadding(false);
  const accepted = answer(ble.CMD_SEND_CRYPT_BIND_RANDOM_CODE_ACK);
  await sendBleData(ble.CMD_SEND_CRYPT_BIND_RANDOM_CODE, [1, ...cipher.update(code)]);
  expect((await accepted).data.retCode).toBe(0);
}

async function connectOverMqtt() {
  const connected = next(EventType.EVENT_TYPE_ON_MQTT_CONNECT_STATE);
  await AccountController.getInstance().mqttLogin(null, broker);
  expect(await connected).toBe(1);
  const granted = next(EventType.EVENT_TYPE_ON_RECEIVE_ACCESSORY_DATA);
  await sanitizers().requestRemoteManage(null);
  expect(await granted).toMatchObject({ cmd: 2 });
}

test('a command reaches the sanitizer over Bluetooth, and through the cloud once that is lost', async () => {
  const home = await atSanitizer();
  await connectOverBle(home);
  expect(sanitizers().getManagementMode()).toBe(BLE_MODE);
  await connectOverMqtt();
  expect(sanitizers().getManagementMode()).toBe(BLE_AND_MQTT_MODE);

  const nearby = answer(ble.CMD_SET_SYSTEM_WORK_MODE_ACK);
  await sanitizers().setMode(null, ble.DEVICE_WORK_MODE_XIAODU);
  expect(await nearby).toMatchObject({ msgType: ble.MSG_TYPE.BLE, deviceId: home.card.macAddr });
  expect(home.sanitizer.mode).toBe(ble.DEVICE_WORK_MODE_XIAODU);

  const lost = next(EventType.EVENT_TYPE_ON_BLE_CONNECT_STATE);
  sanitizerRadio(home.world).disconnect();
  expect(await lost).toBe(ble.BLE_DISCONNECTED);
  expect(sanitizers().getManagementMode()).toBe(MQTT_MODE);

  const fromAfar = answer(ble.CMD_GET_SYSTEM_INFO_ACK);
  await sanitizers().getDeviceInfo(null);
  const message = await fromAfar;
  expect(message.data.systemInfo).toMatchObject({
    mode: ble.DEVICE_WORK_MODE_XIAODU,
    systemState: ble.DEVICE_STATE.POWER_ON,
    accessory: ble.DEVICE_ACCESSORY_TYPE.DI_ZUO,
    supportHazeRemoval: 1,
  });
  expect(sanitizers().isCurrentManagementDevMessage(message)).toBe(true);
  expect(sanitizers().isCurrentManagementDevMessage({ ...message, deviceId: 'another' })).toBe(
    false,
  );
});

test('the connection to the broker comes back by itself; meanwhile commands are not sent', async () => {
  const { world } = await atSanitizer();
  await connectOverMqtt();

  const lost = next(EventType.EVENT_TYPE_ON_MQTT_CONNECT_STATE);
  messageBroker(world).dropPhones();
  expect(await lost).toBe(2);
  const back = next(EventType.EVENT_TYPE_ON_MQTT_CONNECT_STATE);
  const report = { onFinish: jest.fn(), onError: jest.fn() };
  await sanitizers().getDeviceInfo(report);
  expect(report.onFinish).toHaveBeenCalledWith(expect.objectContaining({ data: false }));

  expect(await back).toBe(1);
  const reply = answer(ble.CMD_GET_SYSTEM_INFO_ACK);
  await sanitizers().getDeviceInfo(null);
  await reply;
});

test('signing out ends both links and forgets the sanitizer', async () => {
  const home = await atSanitizer();
  await connectOverBle(home);
  await connectOverMqtt();

  const lost = next(EventType.EVENT_TYPE_ON_BLE_CONNECT_STATE);
  clearCache();

  expect(sanitizers().getManagementMode()).toBe(NONE);
  expect(broker.isConnect()).toBe(false);
  await lost;
  expect(sanitizerRadio(home.world).sanitizer).toBeUndefined();
  const report = { onFinish: jest.fn(), onError: jest.fn() };
  await sanitizers().getDeviceInfo(report);
  expect(report.onError).toHaveBeenCalled();
});
