/*
 * Runs the sanitizer's Bluetooth commands end to end against a simulated world that has its own
 * clock. `connectToSanitizer` signs in, connects, authenticates and collects the `onReceiveData`
 * messages in one array; the two waiters it returns poll that array while they move the clock on.
 * The tests send commands through `sanitizers()` and judge them by the answers that arrive, not by
 * the promise of the command itself.
 */
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { signInWithSanitizer } from '@orsel/testing/signInWithSanitizer';
import { unwrap } from '@orsel/testing/unwrap';
import { waitUntil } from '@orsel/testing/waitUntil';
import { simulatedWorld } from '@simulator/testing';
import { BleConstant as ble } from './BleConstant';
import { EffectType, TaskType } from './records/ShutdownTask';
import { sanitizers } from './SanitizerLocalController';
import type { AnswerCode, SanitizerAnswerData } from './SanitizerMessage';

const simulated = simulatedWorld();
afterEach(clearCache);

const HOUR = 3_600_000;

/** Signs in, connects to the sanitizer over Bluetooth and records its answers. */
async function connectToSanitizer() {
  const setup = await signInWithSanitizer(simulated.world);
  const { card, profile } = setup;
  const messages: { cmd: number; data: object }[] = [];
  // Listens before connecting, so that messages which arrive during the connection and
  // authentication are recorded too.
  const stop = AppEventBus.addListener('onReceiveData', (message) => messages.push(message));
  simulated.world.onEnd(stop);
  await unwrap(sanitizers().connectOverBle(card.macAddr, profile));
  await unwrap(sanitizers().authenticateOverBle(card));
  return {
    ...setup,
    async waitForPowerState(state: number) {
      // Looks at the newest status and leaves it in `messages`. After a power-off, the wait for
      // `POWER_ON` therefore goes on until a later status follows the `POWER_OFF` one.
      const last = () =>
        messages.findLast(({ cmd }) => cmd === ble.CMD_GET_SYSTEM_INFO_ACK)?.data as
          | SanitizerAnswerData<typeof ble.CMD_GET_SYSTEM_INFO_ACK>
          | undefined;
      await waitUntil(() => {
        simulated.world.clock.advance(10);
        return last()?.systemInfo.systemState === state;
      });
      return last()?.systemInfo;
    },
    /** Returns each answer only once. */
    async waitForAnswers<Code extends AnswerCode>(code: Code, count = 1) {
      const answers = () => messages.filter(({ cmd }) => cmd === code);
      await waitUntil(() => {
        simulated.world.clock.advance(10);
        return answers().length >= count;
      });
      return answers().map((answer) => {
        // `answers()` is a filtered copy, so removing from `messages` here skips nothing. Answers
        // beyond `count` are returned and removed as well.
        messages.splice(messages.indexOf(answer), 1);
        return answer.data as SanitizerAnswerData<Code>;
      });
    },
  };
}

test('the sanitizer cleans the air, and turns off at the scheduled time', async () => {
  const { sanitizer, waitForAnswers, waitForPowerState } = await connectToSanitizer();
  sanitizer.air.pollute();
  await sanitizers().getDeviceInfo();
  const [initial] = await waitForAnswers(ble.CMD_GET_SYSTEM_INFO_ACK);

  const bedtime = new Date(Date.now() + HOUR);
  await sanitizers().setDeviceTime();
  await sanitizers().setAutoShutdownSetting({
    index: 0,
    effectType: EffectType.ENABLED,
    taskType: TaskType.POWER_OFF,
    powerOnHour: 0,
    powerOnMinute: 0,
    powerOffHour: bedtime.getHours(),
    powerOffMinute: bedtime.getMinutes(),
    week: [0, 0, 0, 0, 0, 0, 0],
    isRepeat: 0,
  });
  await waitForAnswers(ble.CMD_SET_SYSTEM_SHUT_DOWN_TIME_ACK);
  // The schedule holds hours and minutes but no seconds: a bedtime of 22:15:40 is sent as 22:15.
  // The extra minute carries the clock past the scheduled one.
  simulated.world.clock.advance(HOUR + 60_000);

  const { POWER_OFF, POWER_ON } = ble.DEVICE_STATE;
  const statusAfter = await waitForPowerState(POWER_OFF);
  // From a first reading of 200, the value must fall below 40. If the first status were missing,
  // the limit would be 0, which no reading of 0 or more can pass.
  expect(statusAfter?.pm2_5Value).toBeLessThan((initial?.systemInfo.pm2_5Value ?? 0) / 5);

  await sanitizers().getAutoShutdownList(0, 14);
  // 4613: the sanitizer is off.
  const [refusal] = await waitForAnswers(ble.CMD_GET_SYSTEM_SHUT_DOWN_TIME_ACK);
  expect(refusal?.retCode).toBe(4613);
  // With 2, `shutDown` turns the sanitizer on.
  await sanitizers().shutDown(2);
  await waitForPowerState(POWER_ON);
  await sanitizers().getAutoShutdownList(0, 14);
  const [list] = await waitForAnswers(ble.CMD_GET_SYSTEM_SHUT_DOWN_TIME_ACK);
  // The sanitizer disables a one-time task after running it.
  expect(list?.taskList).toMatchObject([{ index: 0, effectType: EffectType.DISABLED }]);
});

test('the accessory finds Wi-Fi networks, joins one, and appears online in the cloud', async () => {
  const { sanitizer, waitForAnswers } = await connectToSanitizer();
  const { world } = simulated;
  sanitizer.accessory.network = undefined;
  sanitizer.notifyChange();
  await sanitizers().getWiFiList();
  const pages = await waitForAnswers(ble.CMD_GET_WIFI_LIST_ACK, 3);
  // A page without `wifiList` counts as empty.
  const names = pages.flatMap(({ wifiList = [] }) => wifiList.map((one) => one.hotSpotName));
  expect(names).toEqual(world.wifi.regularNetworks.map(({ ssid }) => ssid));

  const { ssid, password } = world.wifi.joined;
  for (const [typed, result] of [
    ['wrong', 1],
    [password, 0],
  ] as const) {
    // 3: the network is encrypted.
    await sanitizers().sendNetworkInfo(ssid, typed, 3);
    // The first answer only says that joining is in progress.
    const answers = await waitForAnswers(ble.CMD_SEND_WIFI_INFO_ACK, 2);
    // `retCode` is 0 in both rounds, even for the wrong password; `result` tells whether the
    // network was joined. Both answers have left `messages` by now, so the second round can't
    // count those of the first.
    expect(answers.at(-1)).toEqual({ retCode: 0, dataType: 1, result });
  }
  // The text of a push is JSON whose `data` is a JSON string again, hence the two parses. The
  // first two pushes must carry status 0 and then 1.
  const [offline, online] = world.events.all('push').map(({ text = '' }) => JSON.parse(text));
  expect([offline, online].map(({ data }) => JSON.parse(data).status)).toEqual([0, 1]);
});
