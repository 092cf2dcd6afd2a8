/*
 * Plays whole sessions between the phone's lock code and simulated locks, over Bluetooth and over
 * TCP: adding keys, changing settings, losing and restoring connections. A test sends a command
 * through a controller, and the answer comes back later as an event rather than as the command's
 * result. The collectors queue these events from the start, so a test can wait for an answer that
 * has already arrived. The service, the controllers' accessors and the two main collectors are
 * shared between tests, which is why the link is closed and the queues are emptied after each one.
 */
import { BleErrorCode } from '@orsel/foundation/constants/BleErrorCode';
import { EventType } from '@orsel/foundation/constants/EventType';
import { DBUtils } from '@orsel/foundation/database/DBUtils';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import type { EventName, EventPayloads } from '@orsel/foundation/events/EventPayloads';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { dateFormat } from '@orsel/foundation/utils/dateFormat';
import { freezeTime } from '@orsel/testing/fakeTime';
import { unwrap } from '@orsel/testing/unwrap';
import { PeripheralBleModule } from '@platform/native/PeripheralBleModule';
import type { Lock } from '@simulator/devices/lock/Lock';
import { simulatedWorld } from '@simulator/testing';
import { when } from 'mobx';
import { BleMessageController, handleLockMessage, managedLock } from './BleMessageController';
import { managedKeys } from './KeyAuthController';
import type { LockMessage } from './LockMessage';
import { managedNetwork } from './NetController';
import { PeripheralBleConstant as ble } from './PeripheralBleConstant';
import { PeripheralBleService } from './PeripheralBleService';
import { LockSysConfig } from './records/LockSysConfig';
import { managedSettings } from './SetController';
import { managedUsers } from './UserController';

const simulated = simulatedWorld();
const channel = PeripheralBleService.getInstance();
const users = managedUsers();
const keys = managedKeys();

const password = '135790';

/** Collects the payloads of an event, so that a test can wait for them later. */
function collectEvents<Name extends EventName>(event: Name) {
  type Payload = EventPayloads[Name];
  const received: Payload[] = [];
  // Wakes the pending `next` call. It holds one function, so a collector supports one waiting call
  // at a time. Until the first wait it does nothing, and payloads just queue up.
  let wake = () => {};
  AppEventBus.addListener(event, (payload) => {
    received.push(payload);
    wake();
  });
  return {
    // Empties the array in place, because the listener and `next` keep using this same array.
    clear: () => received.splice(0),
    async next<Match extends Payload>(
      matches: (payload: Payload) => payload is Match,
    ): Promise<Match> {
      // Checks the queue again after each wake-up, since the payload that woke it may not be the
      // one that is wanted. If none ever matches, the test ends by its timeout.
      for (;;) {
        const payload = received.find(matches);
        if (payload !== undefined) {
          // Takes out the match alone. Other payloads stay queued, so events can be awaited in
          // another order than they arrived, and two equal events satisfy two waits.
          received.splice(received.indexOf(payload), 1);
          return payload;
        }
        // The promise sets `wake` synchronously, right after the search found nothing. No event
        // can slip in between the two and go unnoticed.
        await new Promise<void>((resolve) => {
          wake = resolve;
        });
      }
    },
  };
}

const messages = collectEvents(EventType.EVENT_TYPE_ON_RECEIVE_F8_DEVICE_MESSAGE);
const statuses = collectEvents(EventType.EVENT_TYPE_ON_TCP_SOCKET_CONNECT_STATUS_CHANGED);

/**
 * The type guard narrows the message by its `cmd`, so that `data` has the type that belongs to
 * this code.
 */
const waitForMessage = <Code extends LockMessage['cmd']>(cmd: Code) =>
  messages.next((one): one is Extract<LockMessage, { cmd: Code }> => one.cmd === cmd);
/** Waits for a TCP_SOCKET_CONNECT_STATUS: 1 connected, 2 failed, 3 disconnected. */
const waitForStatus = <Status extends number>(expectedStatus: Status) =>
  statuses.next((one): one is Status => one === expectedStatus);

/**
 * The command is already running when it is passed in. Its answer may arrive before the wait
 * begins, and is then found in the queue.
 */
async function sendAndWait<Code extends LockMessage['cmd']>(
  command: Operation<void>,
  answer: Code,
) {
  await unwrap(command);
  return waitForMessage(answer);
}

/** Advances the simulated clock, so that the user or the lock can act. */
const advanceTime = (ms = 1500) => simulated.world.clock.advance(ms);

async function connectOverBluetooth(lock: Lock) {
  // Without a lock ID. 1: the phone's key is in the key service.
  const started = await channel.startAdvertising(ble.BLE_ADVERTISING_BOND_MODE_BIND_F8, '', 1);
  expect(started).toBe(ble.BLUETOOTH_OPEN_SUCCESS_AND_START_AD);
  advanceTime();
  expect((await waitForMessage(ble.BLE_P_CMD_ENTER_ADMIN_PWD_NOTI)).data).toBe(lock.serial);
}

const giveManagementPassword = () =>
  sendAndWait(managedLock().sendVerifyManageLockPwd(password), ble.BLE_P_CMD_PASS_VERIFY_RET);

// Runs once, whereas `afterEach` closes the link only. All tests therefore work with the same
// service and the same message handler.
beforeAll(() => channel.init(handleLockMessage));

beforeEach(() => {
  const { world } = simulated;
  world.signIn(world.account('13800000001'));
});

// Closes the link before it clears the queues. In the other order, a disconnect event from the
// closing link could stay queued and satisfy a wait in the next test.
afterEach(async () => {
  BleMessageController.setInstanceNull();
  await channel.closeLink();
  messages.clear();
  statuses.clear();
});

test('adds a user with a fingerprint over Bluetooth, then suspends and deletes the user', async () => {
  const lock = simulated.world.lock();
  await connectOverBluetooth(lock);
  const { data: config } = await sendAndWait(
    managedLock().sendGetLockInfoFromLock(),
    ble.BLE_P_CMD_SYS_CONFIG_RET,
  );
  expect(config).toMatchObject({ lockSn: lock.serial, initSet: true, sysVolume: 2 });
  // `toBe` compares identity: the event delivers the very object that the managed lock keeps as
  // `lockInfo`, not a copy.
  expect(managedLock().lockInfo).toBe(config);

  // The lock refuses to list its users before it has received the password.
  const early = await sendAndWait(users.sendUserListFromLock(), ble.BLE_P_CMD_USER_LIST_RET);
  expect(early.data).toEqual([]);
  // `keyExit: 0`: the lock has no key of this phone yet.
  expect((await giveManagementPassword()).data).toMatchObject({ retCode: 0, keyExit: 0 });

  const created = await sendAndWait(
    users.sendCreateLockUser({
      lockUserId: 3,
      userName: '张三',
      admin: false,
      timered: false,
      forbidden: false,
      logDisable: true,
      pwdEnable: false,
    }),
    ble.BLE_P_CMD_USER_CREATE_RET,
  );
  expect(created.data).toEqual({ retCode: 0, lockUserId: 3 });

  const finger = ble.SELECT_AUTH_FINGER;
  const keyInfo = keys.createNewKeyInfo(finger, { lockUserId: 3 }, [], '指纹');
  await sendAndWait(keys.sendAddKeyStartReq(finger, keyInfo), ble.BLE_P_CMD_KEY_ADD_START_RET);
  // Registration has three steps, but the guide messages announce steps 1 and 2. After the second
  // reply, the next message is the one that finishes the key.
  for (const currentStep of [1, 2]) {
    advanceTime();
    const step = await waitForMessage(ble.BLE_CMD_USER_FPM_REG_GUIDE_REQ);
    expect(step.data).toEqual({ totalSteps: 3, currentStep });
    await keys.sendUserFingerGuideAuthKey();
  }
  const added = await waitForMessage(ble.BLE_P_CMD_KEY_ADD_FINISHED);
  // The name passed above was '指纹', with an empty list beside it. The finished key carries '指纹01',
  // with a number added.
  expect(added.data).toMatchObject({ retCode: 0, keyType: 4, displayName: '指纹01' });

  const list = () => sendAndWait(users.sendUserListFromLock(), ble.BLE_P_CMD_USER_LIST_RET);
  // Requests the list from the lock on each call, so the checks below see what the lock has stored
  // after each change.
  const findUser = async () => (await list()).data.find(({ lockUserId }) => lockUserId === 3);
  const user = await findUser();
  expect(user).toMatchObject({ userName: '张三', fingerCount: 1, forbidden: false });
  // The expectation above already fails without a user. This check narrows the type for the calls
  // that follow.
  if (!user) {
    return;
  }
  const suspended = await sendAndWait(
    users.sendEnableOrDisableLockUserFromLock(false, user),
    ble.BLE_P_CMD_USER_EDIT_RET,
  );
  expect(suspended.data).toBe(0);
  // The name is compared again to show that suspending the user has left the rest of the record
  // intact.
  expect(await findUser()).toMatchObject({ userName: '张三', forbidden: true });

  await sendAndWait(users.sendDeleteUserFromLock(3), ble.BLE_P_CMD_USER_DELETE_RET);
  expect(await findUser()).toBeUndefined();
  // Looks into the simulated lock itself: deleting the user must also remove the fingerprint added
  // above.
  expect(lock.keys.some((key) => key.userId === 3)).toBe(false);
  expect(simulated.world.events.all('trouble')).toEqual([]);
});

test('adds the phone as a key over TCP, and reconnects after the lock has restarted its hotspot', async () => {
  const { world } = simulated;
  const lock = world.lock({ model: 'H6R' });
  // Fails, because the phone has not joined the lock's hotspot yet.
  channel.tcpSocketConnect(300);
  // Advances by the same 300 ms as the timeout of the attempt, so that it expires.
  advanceTime(300);
  await waitForStatus(2);

  const hotspot = `TL_H6R_${lock.serial.slice(-4)}_AP`;
  world.wifi.join(hotspot, '');
  channel.tcpSocketConnect();
  await waitForStatus(1);
  // Connecting again reports the existing connection.
  channel.tcpSocketConnect();
  // The first wait removed its event from the queue, so this one needs a second event. `TcpLink`
  // emits it from a zero-delay timer when the connection is already open.
  await waitForStatus(1);

  const deviceInfo = await sendAndWait(
    managedLock().sendGetDeviceInfoReq(),
    ble.BLE_CMD_DEVICE_INFO_RET,
  );
  expect(deviceInfo.data).toMatchObject({ lockSn: lock.serial, deviceModel: 'H6R' });
  await giveManagementPassword();

  const self = ble.SELECT_AUTH_SELF_PHONE;
  const keyInfo = keys.createNewKeyInfo(self, { lockUserId: 0 });
  await sendAndWait(keys.sendAddKeyStartReq(self, keyInfo), ble.BLE_P_CMD_KEY_ADD_START_RET);
  // From here the lock leads: it asks for the key ID and then for the certificate. The second
  // reply is built from the data of that request, so the steps can't be swapped.
  advanceTime();
  await waitForMessage(ble.BLE_CMD_USER_KEY_ID_REQ);
  await keys.sendAuthKeyId();
  const { data: request } = await waitForMessage(ble.BLE_CMD_REQ_GET_CERT_REQ);
  await keys.sendAuthKeyData(request);
  const added = await waitForMessage(ble.BLE_P_CMD_KEY_ADD_FINISHED);
  // Here, `lockSn` is the ID of the new key.
  expect(added.data).toMatchObject({ retCode: 0, lockSn: await channel.getCertId() });

  const { data: config } = await sendAndWait(
    managedLock().sendGetLockInfoFromLock(),
    ble.BLE_P_CMD_SYS_CONFIG_RET,
  );
  config.hotspot = { hotSpotName: '梧桐里', hotSpotPwd: 'wutong-8', authMode: 2 };
  const net = managedNetwork();
  const id = ble.BLE_P_ACTION_PARAM_ID_WIFI_SETTING;
  // Waits for the notice that the socket closes, not for a result. The result is requested after
  // the phone has reconnected, and `paramID` then shows which setting it belongs to.
  await sendAndWait(net.sendSetLockHotspot(id, config), ble.BLE_P_CMD_CLOSE_SOCKET_NOTI);
  advanceTime();
  await waitForStatus(3);
  // The lock has joined the network and restarted its hotspot under another name.
  world.wifi.join(`${hotspot}_1`, '');
  channel.tcpSocketConnect();
  await waitForStatus(1);
  await giveManagementPassword();
  const joined = await sendAndWait(
    net.sendConfigNetworkResult(),
    ble.BLE_CMD_GET_CONFIG_NETWORK_RESULT_RET,
  );
  expect(joined.data).toEqual({ retCode: 0, paramID: id });

  // `true` simulates a connection error. The phone notices it only when it sends something.
  lock.closeConnection(true);
  const polling = setInterval(() => channel.checkLockConnected(), 20);
  // `TcpLink` reports an open connection that breaks with an error as a failure and then a
  // disconnect, hence 2 before 3. A close without an error gives 3 alone.
  await waitForStatus(2);
  await waitForStatus(3);
  clearInterval(polling);
  // This is the wording of `callNative`. `TcpLink.send` would complain that the TCP connection is
  // not open, so the match shows that a native operation has failed.
  await expect(channel.sendMessage(ble.BLE_P_CMD_USER_LIST_REQ)).rejects.toThrow('is error');
  expect(world.events.all('trouble')).toEqual([]);
});

test('unlocks the door over Bluetooth after the phone was added to the lock', async () => {
  const lock = simulated.world.lock({ model: 'D9' });
  const connected = collectEvents(EventType.EVENT_TYPE_ON_BOND_LOCK_CONNECTED);
  const bound = collectEvents(EventType.EVENT_TYPE_ON_BOND_LOCK_RESULT);
  const unlocked = collectEvents(EventType.EVENT_TYPE_ON_BLE_UNLOCK_RESULT);
  // `next` requires a type guard. This one accepts every payload, for events where the first one
  // is the one to check.
  const isAny = <Payload>(_: Payload): _ is Payload => true;
  const advertise = async (mode: number) => {
    await channel.startAdvertising(mode, '', 1);
    advanceTime();
  };

  // The same unlock attempt runs before and after binding. It first fails for lack of a key, so
  // the final 0 must be due to the binding.
  await advertise(ble.BLE_ADVERTISING_BOND_MODE_UNLOCK);
  expect(await unlocked.next(isAny)).toBe(BleErrorCode.BLE_CURRENT_KEY_NO_EXIT);
  await advertise(ble.BLE_ADVERTISING_BOND_MODE_BIND_D9);
  expect(await connected.next(isAny)).toBe(lock.serial);
  advanceTime();
  expect(await bound.next(isAny)).toBe(0);
  await advertise(ble.BLE_ADVERTISING_BOND_MODE_UNLOCK);
  expect(await unlocked.next(isAny)).toBe(0);
});

test('reads the clock in the time zone of the lock and the log in UTC, and changes the time zone', async () => {
  await connectOverBluetooth(simulated.world.lock());
  await giveManagementPassword();
  const readConfiguration = async () => {
    const command = managedLock().sendGetLockInfoFromLock();
    return (await sendAndWait(command, ble.BLE_P_CMD_SYS_CONFIG_RET)).data;
  };

  const { timeStamp, timeZone } = (await readConfiguration()).timeZone;
  // Adds an entry to the log (41: a password was deleted). The entry before it is about the key "Thumb".
  await sendAndWait(users.sendDeletePasswordFromLock(1), ble.BLE_P_CMD_USER_DEL_PASSWORD_RET);
  const { data } = await sendAndWait(
    users.sendUnlockLogFromLock(0, 2),
    ble.BLE_CMD_LOG_READ_EVENTS_RET,
  );
  expect(data.logs).toMatchObject([{ unlockEventID: 41, userId: 1 }, { keyDisplayName: 'Thumb' }]);
  // Log times are in UTC and `timeZone` is in hours, of 3,600,000 ms each. With a zone of 8, for
  // example, 28,800,000 ms are added before the comparison with the lock's local clock.
  const inLockZone = (data.logs[0]?.time ?? 0) + timeZone * 3_600_000;
  // The entry was written after the clock had been read, so the two times may differ by a few
  // seconds. A wrong zone would be off by far more.
  expect(Math.abs(inLockZone - timeStamp)).toBeLessThan(5000);

  const settings = managedSettings();
  // Months count from 0, so this is 29 February, a leap day. The clock time must come back as
  // 23:59, not shifted by the five hours of the new zone.
  const written = await sendAndWait(
    settings.sendUpdateLockLocalTime(-5, new Date(2024, 1, 29, 23, 59).getTime()),
    ble.BLE_P_CMD_CLOCK_WRITE_RET,
  );
  expect(written.data).toBe(0);
  const changed = (await readConfiguration()).timeZone;
  expect(dateFormat(changed.timeStamp, 'yyyy-MM-dd hh:mm')).toBe('2024-02-29 23:59');
  expect(changed.timeZone).toBe(-5);
});

test('reports which setting the lock has refused to change', async () => {
  const lock = simulated.world.lock();
  await connectOverBluetooth(lock);
  await giveManagementPassword();
  // Set after the connection and the password, which would otherwise meet the refusal before the
  // setting does.
  lock.faults = { refuse: 'BLE_ERR_BIZ_SAVE_DATA_FAILED' };
  const sound = ble.BLE_P_ACTION_PARAM_ID_SOUND_ENABLED;
  const { data } = await sendAndWait(
    managedSettings().sendUpdateLockSound(sound, new LockSysConfig()),
    ble.BLE_P_CMD_SET_PARAM_RET,
  );
  expect(data).toEqual({ retCode: BleErrorCode.BLE_ERR_BIZ_SAVE_DATA_FAILED, paramID: sound });
});

test('delivers the configuration before later messages, and adds the name of the lock afterwards', async () => {
  await DBUtils.init('1');
  // The 16 zeros match the serial number in the all-zero configuration below, so its name can be
  // looked up here.
  await DBUtils.getCardDeviceInfoHelper().save({ sn: '0'.repeat(16), name: 'Front door' });
  // All fields of this configuration are zero, including the serial number.
  managedLock().handleMessage(ble.BLE_P_CMD_SYS_CONFIG_RET, new Uint8Array(145));
  managedLock().handleMessage(ble.BLE_P_CMD_EXIT_MNG_MODE_NOTI, new Uint8Array());
  // Accepts any message, so that the order of arrival is tested. `waitForMessage` would skip over
  // a message that came too early.
  const next = async () => (await messages.next((_): _ is LockMessage => true)).cmd;
  // 18: BLE_P_CMD_SYS_CONFIG_RET, 133: BLE_P_CMD_EXIT_MNG_MODE_NOTI
  expect([await next(), await next()]).toEqual([18, 133]);
  // The name comes from the database, after the message was delivered. `when` waits until MobX
  // sees the change.
  await when(() => managedLock().lockInfo?.name === 'Front door');
  await DBUtils.closeAllHelper();
});

describe('management mode', () => {
  beforeEach(freezeTime);
  afterEach(() => jest.useRealTimers());

  async function failToExit() {
    // Rejects a single call; later ones reach the real module again. The failed exit is returned
    // as an outcome with `failure`, and does not reject.
    jest.spyOn(PeripheralBleModule, 'sendMessage').mockRejectedValueOnce(new Error('not sent'));
    expect(await managedLock().sendExitManage()).toHaveProperty('failure');
  }

  test('disconnects on exit even if the command fails, but never closes the next connection', async () => {
    const lock = simulated.world.lock();
    await connectOverBluetooth(lock);
    await failToExit();
    // The connection outlives the failed command at first. It is closed within the next 2000 ms.
    expect(await channel.checkLockConnected()).toBe(true);
    jest.advanceTimersByTime(2000);
    expect(await channel.checkLockConnected()).toBe(false);

    await connectOverBluetooth(lock);
    await failToExit();
    // Reconnects while the disconnect of the previous exit is still pending. Once its time has
    // passed, the new connection must still be open.
    await connectOverBluetooth(lock);
    jest.advanceTimersByTime(2000);
    expect(await channel.checkLockConnected()).toBe(true);
  });

  test('prompts the user once after two minutes without a command', async () => {
    await connectOverBluetooth(simulated.world.lock());
    const onPrompt = jest.fn();
    AppEventBus.addListener(EventType.EVENT_TYPE_ON_SHOW_LOCK_MANAGE_TIME_OUT_POP, onPrompt);
    // Two rounds last 238 seconds, well over the limit of 120. No prompt appears because each
    // command restarts the timer, and each gap is 119 seconds.
    for (let command = 0; command < 2; command += 1) {
      await managedLock().sendHeartBeatData();
      jest.advanceTimersByTime(119_000);
    }
    expect(onPrompt).not.toHaveBeenCalled();
    // Now 619 seconds have passed since the last command, more than five times the limit. The
    // timer fires once and isn't restarted by the prompt, so the count stays at 1.
    jest.advanceTimersByTime(500_000);
    expect(onPrompt).toHaveBeenCalledTimes(1);
  });
});
