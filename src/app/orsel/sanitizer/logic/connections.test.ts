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

const nextEvent = <Name extends EventName>(
  name: Name,
  matches: (payload: EventPayloads[Name]) => boolean = () => true,
) =>
  new Promise<EventPayloads[Name]>((resolve) => {
    const stop = AppEventBus.addListener(name, (payload) => {
      if (matches(payload)) {
        stop();
        resolve(payload);
      }
    });
  });

const nextAnswer = (code: number) => nextEvent('onReceiveData', ({ cmd }) => cmd === code);

async function signInAndSelectSanitizer() {
  const setup = await signInWithSanitizer(simulated.world);
  sanitizers().setDeviceInfo(setup.card);
  return setup;
}

type Setup = Awaited<ReturnType<typeof signInAndSelectSanitizer>>;

async function connectOverBle({ card, profile }: Setup) {
  await unwrap(sanitizers().connectOverBle(card.macAddr, profile));
  await unwrap(sanitizers().authenticateOverBle(card));
}

async function connectThroughCloud() {
  // 1 is connected, 2 is disconnected.
  const connected = nextEvent('onMqttConnectState');
  await accounts().mqttLogin(MqttService.getInstance());
  expect(await connected).toBe(1);
  const granted = nextEvent('onReceiveAccessoryData');
  await sanitizers().requestRemoteManage();
  // The accessory lets the phone manage the sanitizer.
  expect(await granted).toMatchObject({ cmd: 2 });
}

test('sends commands over Bluetooth, and through the cloud after Bluetooth is lost', async () => {
  const setup = await signInAndSelectSanitizer();
  await connectOverBle(setup);
  expect(sanitizers().getManagementMode()).toBe(BLE_MODE);
  await connectThroughCloud();
  expect(sanitizers().getManagementMode()).toBe(BLE_AND_MQTT_MODE);

  const bleAnswer = nextAnswer(ble.CMD_SET_SYSTEM_WORK_MODE_ACK);
  await sanitizers().setMode(ble.DEVICE_WORK_MODE_XIAODU);
  expect(await bleAnswer).toMatchObject({
    msgType: ble.MSG_TYPE.BLE,
    deviceId: setup.card.macAddr,
  });
  expect(setup.sanitizer.mode).toBe(ble.DEVICE_WORK_MODE_XIAODU);

  const lost = nextEvent('onBleConnectState');
  setup.sanitizer.closeConnection();
  expect(await lost).toBe(ble.BLE_DISCONNECTED);
  expect(sanitizers().getManagementMode()).toBe(MQTT_MODE);

  const cloudAnswer = nextAnswer(ble.CMD_GET_SYSTEM_INFO_ACK);
  await sanitizers().getDeviceInfo();
  const message = await cloudAnswer;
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

test('updates the firmware of the sanitizer and its accessory through the cloud', async () => {
  const { card, sanitizer } = await signInAndSelectSanitizer();
  // The phone's clock is ten minutes behind. Commands must contain the server's time.
  simulated.world.clock.advance(600_000);
  sanitizer.accessory.firmware = [1, 0, 1];
  await connectThroughCloud();
  const versions = nextAnswer(ble.CMD_GET_SYSTEM_VERSION_ACK);
  await sanitizers().getDeviceVersion();
  const { upDataInfo } = (await versions).data as SanitizerSuccessData<
    typeof ble.CMD_GET_SYSTEM_VERSION_ACK
  >;
  const updates = await unwrap(sanitizers().checkSanitizeNewVersionV3(card, upDataInfo));
  const started = nextAnswer(ble.CMD_SEND_FIRMWARE_UPDATE_ACK);
  await sanitizers().sendSanitizeAndAccessoryUpdateMsg(updates);
  expect((await started).data.retCode).toBe(0);
  simulated.world.clock.advance(10_000);
  expect([sanitizer.firmware, sanitizer.accessory.firmware]).toEqual([
    [1, 3, 0],
    [1, 0, 4],
  ]);
});

test.each<[string, number | undefined, (setup: Setup) => void]>([
  [
    'Bluetooth is off',
    ble.BLUETOOTH_NOT_OPEN,
    ({ sanitizer: { world } }) => {
      bluetooth(world).on = false;
    },
  ],
  [
    'location services are off',
    ble.BLUETOOTH_GPS_NOT_OPEN,
    ({ sanitizer: { world } }) => {
      location(world).on = false;
    },
  ],
  [
    'the sanitizer is out of range',
    ble.NOT_FOUND_DEVICE,
    ({ sanitizer }) => {
      sanitizer.isInRange = false;
    },
  ],
  [
    'Bluetooth is turned off during the scan',
    ble.BLE_OFF,
    ({ sanitizer }) => {
      sanitizer.isInRange = false;
      sanitizer.world.clock.schedule(1000, () => {
        bluetooth(sanitizer.world).on = false;
      });
    },
  ],
  [
    'the sanitizer is off',
    SanitizerReturnCode.POWERED_OFF,
    ({ sanitizer }) => {
      sanitizer.power = ble.SYSTEM_STATE.POWER_OFF;
    },
  ],
  [
    'the sanitizer refuses the connection',
    ble.BLE_CONNECT_ERROR,
    ({ sanitizer }) => {
      sanitizer.faults = { refusesConnection: true };
    },
  ],
  [
    'the connection is lost',
    ble.BLE_DISCONNECTED,
    ({ sanitizer }) => {
      sanitizer.faults = { commandsUntilDisconnect: 1 };
    },
  ],
  [
    'the sanitizer does not answer',
    // The error code of a timeout.
    72004,
    ({ sanitizer }) => {
      sanitizer.faults = { silent: true };
    },
  ],
])(
  'fails to connect when %s, and leaves the sanitizer free for other phones',
  async (_, code, change) => {
    const setup = await signInAndSelectSanitizer();
    freezeTime();
    change(setup);
    const { card, profile, sanitizer } = setup;
    const { failure } = await fastForward(
      sanitizers()
        .connectOverBle(card.macAddr, profile)
        .then((outcome) => (outcome.failure ? outcome : sanitizers().authenticateOverBle(card))),
    );
    expect(failure?.code).toBe(code);
    sanitizer.isInRange = true;
    // The app doesn't wait for the phone to disconnect. This call only lets enough time pass.
    await fastForward(unwrap(sanitizers().stopScan()));
    expect([sanitizer.isAdvertising, sanitizers().getManagementMode()]).toEqual([true, NONE]);
    jest.useRealTimers();
  },
);

test('connects even if the phone reports the end of the previous connection late', async () => {
  const setup = await signInAndSelectSanitizer();
  const { phone } = simulated.world;
  const reportEnd = () =>
    phone.emit('BleModule', 'onBleConnectState', { state: ble.BLE_DISCONNECTED });
  // The app starts to connect as soon as it has found the sanitizer.
  nextEvent('onDiscoverDevice').then(() => setImmediate(reportEnd));
  await connectOverBle(setup);
  expect(sanitizers().getManagementMode()).toBe(BLE_MODE);
});

test('connects to a sanitizer that answers slowly', async () => {
  const setup = await signInAndSelectSanitizer();
  // Android phones repeat the request after 700 ms, so the answer arrives during the second attempt.
  setup.sanitizer.faults = { delay: 900 };
  freezeTime();
  await fastForward(connectOverBle(setup));
  expect(sanitizers().getManagementMode()).toBe(BLE_MODE);
  jest.useRealTimers();
});

test('rejects commands until the phone has reconnected to the broker', async () => {
  await signInAndSelectSanitizer();
  await connectThroughCloud();

  const lost = nextEvent('onMqttConnectState');
  messageBroker(simulated.world).dropPhones();
  expect(await lost).toBe(2);
  const reconnected = nextEvent('onMqttConnectState');
  // 32001 is the operation, and 72002 means that there is no connection.
  expect(await describeOutcome(sanitizers().getDeviceInfo())).toEqual(['error', 32001, 72002]);

  expect(await reconnected).toBe(1);
  const answer = nextAnswer(ble.CMD_GET_SYSTEM_INFO_ACK);
  await unwrap(sanitizers().getDeviceInfo());
  await answer;
});

test('closes the Bluetooth and cloud connections on sign-out', async () => {
  const setup = await signInAndSelectSanitizer();
  await connectOverBle(setup);
  await connectThroughCloud();
  expect(setup.sanitizer.authenticatedLinks).toHaveLength(2);

  const lost = nextEvent('onBleConnectState');
  // Signs out.
  clearCache();

  expect(sanitizers().getManagementMode()).toBe(NONE);
  expect(MqttService.getInstance().isConnect()).toBe(false);
  await lost;
  expect(setup.sanitizer.authenticatedLinks).toEqual([]);
  expect(await sanitizers().getDeviceInfo()).toHaveProperty('failure');

  // The phone can connect again after the next sign-in.
  await signInAndSelectSanitizer();
  await connectThroughCloud();
});
