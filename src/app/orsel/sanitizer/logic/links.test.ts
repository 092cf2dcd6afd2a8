import { accounts } from '@orsel/cloud/account/AccountController';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import type { EventName, EventPayloads } from '@orsel/foundation/events/EventPayloads';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { describeOutcome } from '@orsel/testing/describeOutcome';
import { fastForward, freezeTime } from '@orsel/testing/fakeTime';
import { signInWithSanitizer } from '@orsel/testing/signInWithSanitizer';
import { unwrap } from '@orsel/testing/unwrap';
import { messageBroker } from '@simulator/net/MessageBroker';
import { bluetooth } from '@simulator/phone/Bluetooth';
import { location } from '@simulator/phone/location';
import { simulatedWorld } from '@simulator/testing';
import { BleConstant as ble } from './BleConstant';
import { MqttService } from './MqttService';
import { sanitizers } from './SanitizerLocalController';
import type { SanitizerSuccessData } from './SanitizerMessage';
import { SanitizerReturnCode } from './SanitizerReturnCode';

const { NONE, BLE_MODE, MQTT_MODE, BLE_AND_MQTT_MODE } = ble.MANAGEMENT_MODE;

const simulated = simulatedWorld();
afterEach(clearCache);

/** What the next event of this name brings, if it fits. */
const next = <Name extends EventName>(
  name: Name,
  fits: (payload: EventPayloads[Name]) => boolean = () => true,
) =>
  new Promise<EventPayloads[Name]>((resolve) => {
    const stop = AppEventBus.addListener(name, (payload) => {
      if (fits(payload)) {
        stop();
        resolve(payload);
      }
    });
  });

const answer = (code: number) => next('onReceiveData', ({ cmd }) => cmd === code);

async function atSanitizer() {
  const home = await signInWithSanitizer(simulated.world);
  sanitizers().setDeviceInfo(home.card);
  return home;
}

type Home = Awaited<ReturnType<typeof atSanitizer>>;

async function manageNearby({ card, profile }: Home) {
  await unwrap(sanitizers().connectOverBle(card.macAddr, profile));
  await unwrap(sanitizers().authenticateOverBle(card));
}

async function manageFromAfar() {
  const connected = next('onMqttConnectState');
  await accounts().mqttLogin(MqttService.getInstance());
  expect(await connected).toBe(1);
  const granted = next('onReceiveAccessoryData');
  await sanitizers().requestRemoteManage();
  expect(await granted).toMatchObject({ cmd: 2 });
}

test('a command reaches the sanitizer over Bluetooth, and through the cloud once that is lost', async () => {
  const home = await atSanitizer();
  await manageNearby(home);
  expect(sanitizers().getManagementMode()).toBe(BLE_MODE);
  await manageFromAfar();
  expect(sanitizers().getManagementMode()).toBe(BLE_AND_MQTT_MODE);

  const nearby = answer(ble.CMD_SET_SYSTEM_WORK_MODE_ACK);
  await sanitizers().setMode(ble.DEVICE_WORK_MODE_XIAODU);
  expect(await nearby).toMatchObject({ msgType: ble.MSG_TYPE.BLE, deviceId: home.card.macAddr });
  expect(home.sanitizer.mode).toBe(ble.DEVICE_WORK_MODE_XIAODU);

  const lost = next('onBleConnectState');
  home.sanitizer.closeConnection();
  expect(await lost).toBe(ble.BLE_DISCONNECTED);
  expect(sanitizers().getManagementMode()).toBe(MQTT_MODE);

  const fromAfar = answer(ble.CMD_GET_SYSTEM_INFO_ACK);
  await sanitizers().getDeviceInfo();
  const message = await fromAfar;
  expect(message.data).toMatchObject({
    systemInfo: {
      mode: ble.DEVICE_WORK_MODE_XIAODU,
      systemState: ble.DEVICE_STATE.POWER_ON,
      accessory: ble.DEVICE_ACCESSORY_TYPE.DI_ZUO,
      networkState: ble.NET_WORK_STATE.CONNECTED,
      supportHazeRemoval: 1,
    },
  });
});

test('from afar a sanitizer and its base fetch their new firmware themselves', async () => {
  const { card, sanitizer } = await atSanitizer();
  // The phone's clock is ten minutes behind.
  simulated.world.clock.advance(600_000);
  sanitizer.accessory.firmware = [1, 0, 1];
  await manageFromAfar();
  const versions = answer(ble.CMD_GET_SYSTEM_VERSION_ACK);
  await sanitizers().getDeviceVersion();
  const { upDataInfo } = (await versions).data as SanitizerSuccessData<
    typeof ble.CMD_GET_SYSTEM_VERSION_ACK
  >;
  const updates = await unwrap(sanitizers().checkSanitizeNewVersionV3(card, upDataInfo));
  const started = answer(ble.CMD_SEND_FIRMWARE_UPDATE_ACK);
  await sanitizers().sendSanitizeAndAccessoryUpdateMsg(updates);
  expect((await started).data.retCode).toBe(0);
  simulated.world.clock.advance(10_000);
  expect([sanitizer.firmware, sanitizer.accessory.firmware]).toEqual([
    [1, 3, 0],
    [1, 0, 4],
  ]);
});

test.each<[string, number | undefined, (home: Home) => void]>([
  [
    'Bluetooth is off',
    ble.BLUETOOTH_NOT_OPEN,
    ({ sanitizer: { world } }) => {
      bluetooth(world).on = false;
    },
  ],
  [
    'the location services are off',
    ble.BLUETOOTH_GPS_NOT_OPEN,
    ({ sanitizer: { world } }) => {
      location(world).on = false;
    },
  ],
  [
    'it is far away',
    ble.NOT_FOUND_DEVICE,
    ({ sanitizer }) => {
      sanitizer.isInRange = false;
    },
  ],
  [
    'it is off',
    SanitizerReturnCode.POWERED_OFF,
    ({ sanitizer }) => {
      sanitizer.power = ble.SYSTEM_STATE.POWER_OFF;
    },
  ],
  [
    'no link comes about',
    ble.BLE_CONNECT_ERROR,
    ({ sanitizer }) => {
      sanitizer.faults = { refusesConnection: true };
    },
  ],
  [
    'the link breaks',
    ble.BLE_DISCONNECTED,
    ({ sanitizer }) => {
      sanitizer.faults = { disconnectsAt: 1 };
    },
  ],
  [
    'it says nothing',
    72004,
    ({ sanitizer }) => {
      sanitizer.faults = { silent: true };
    },
  ],
])(
  'a sanitizer near the phone is not managed when %s, and stays free for others',
  async (_, code, change) => {
    const home = await atSanitizer();
    freezeTime();
    change(home);
    const { card, profile, sanitizer } = home;
    const { failure } = await fastForward(
      sanitizers()
        .connectOverBle(card.macAddr, profile)
        .then((outcome) => (outcome.failure ? outcome : sanitizers().authenticateOverBle(card))),
    );
    expect(failure?.code).toBe(code);
    sanitizer.isInRange = true;
    await fastForward(unwrap(sanitizers().stopScan()));
    expect([sanitizer.isAdvertising, sanitizers().getManagementMode()]).toEqual([true, NONE]);
    jest.useRealTimers();
  },
);

test('a sanitizer that is slow to answer is managed all the same', async () => {
  const home = await atSanitizer();
  home.sanitizer.faults = { delay: 900 };
  freezeTime();
  await fastForward(manageNearby(home));
  expect(sanitizers().getManagementMode()).toBe(BLE_MODE);
  jest.useRealTimers();
});

test('the connection to the broker comes back by itself; meanwhile commands fail', async () => {
  await atSanitizer();
  await manageFromAfar();

  const lost = next('onMqttConnectState');
  messageBroker(simulated.world).dropPhones();
  expect(await lost).toBe(2);
  const back = next('onMqttConnectState');
  expect(await describeOutcome(sanitizers().getDeviceInfo())).toEqual(['error', 32001, 72002]);

  expect(await back).toBe(1);
  const reply = answer(ble.CMD_GET_SYSTEM_INFO_ACK);
  await unwrap(sanitizers().getDeviceInfo());
  await reply;
});

test('signing out ends both links, gives the place at the accessory back and forgets the sanitizer', async () => {
  const home = await atSanitizer();
  await manageNearby(home);
  await manageFromAfar();
  expect(home.sanitizer.authenticatedLinks).toHaveLength(2);

  const lost = next('onBleConnectState');
  clearCache();

  expect(sanitizers().getManagementMode()).toBe(NONE);
  expect(MqttService.getInstance().isConnect()).toBe(false);
  await lost;
  expect(home.sanitizer.authenticatedLinks).toEqual([]);
  expect(await sanitizers().getDeviceInfo()).toHaveProperty('failure');

  await atSanitizer();
  await manageFromAfar();
});
