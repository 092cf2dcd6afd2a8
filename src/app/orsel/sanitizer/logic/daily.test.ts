import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { signInWithSanitizer } from '@orsel/testing/signInWithSanitizer';
import { unwrap } from '@orsel/testing/unwrap';
import { waitUntil } from '@orsel/testing/waitUntil';
import { simulatedWorld } from '@simulator/testing';
import { BleConstant as ble } from './BleConstant';
import { EffectType, TaskType } from './records/ShutdownTask';
import { sanitizers } from './SanitizerLocalController';
import type { ReplyCode, SanitizerReplyData } from './SanitizerMessage';

const simulated = simulatedWorld();
afterEach(clearCache);

const HOUR = 3_600_000;

/** Robin stands at their sanitizer and manages it. */
async function atSanitizer() {
  const home = await signInWithSanitizer(simulated.world);
  const { card, profile } = home;
  const said: { cmd: number; data: object }[] = [];
  const stop = AppEventBus.addListener('onReceiveData', (message) => said.push(message));
  simulated.world.onEnd(stop);
  await unwrap(sanitizers().connectOverBle(card.macAddr, profile));
  await unwrap(sanitizers().authenticateOverBle(card));
  return {
    ...home,
    /** Waits until it tells that its power is in this state, and gives all that it tells then. */
    async tellsPower(state: number) {
      const last = () =>
        said.findLast(({ cmd }) => cmd === ble.CMD_GET_SYSTEM_INFO_ACK)?.data as
          | SanitizerReplyData<typeof ble.CMD_GET_SYSTEM_INFO_ACK>
          | undefined;
      await waitUntil(() => {
        simulated.world.clock.advance(10);
        return last()?.systemInfo.systemState === state;
      });
      return last()?.systemInfo;
    },
    /** Waits for so many answers of this code, and forgets them. */
    async hears<Code extends ReplyCode>(code: Code, count = 1) {
      const answers = () => said.filter(({ cmd }) => cmd === code);
      await waitUntil(() => {
        simulated.world.clock.advance(10);
        return answers().length >= count;
      });
      return answers().map((answer) => {
        said.splice(said.indexOf(answer), 1);
        return answer.data as SanitizerReplyData<Code>;
      });
    },
  };
}

test('the air gets better, and at its time the sanitizer switches itself off and says so', async () => {
  const { sanitizer, hears, tellsPower } = await atSanitizer();
  sanitizer.air.pollute();
  await sanitizers().getDeviceInfo();
  const [stale] = await hears(ble.CMD_GET_SYSTEM_INFO_ACK);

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
  await hears(ble.CMD_SET_SYSTEM_SHUT_DOWN_TIME_ACK);
  simulated.world.clock.advance(HOUR + 60_000);

  const { POWER_OFF, POWER_ON } = ble.DEVICE_STATE;
  const rested = await tellsPower(POWER_OFF);
  expect(rested?.pm2_5Value).toBeLessThan((stale?.systemInfo.pm2_5Value ?? 0) / 5);

  await sanitizers().getAutoShutdownList(0, 14);
  const [refused] = await hears(ble.CMD_GET_SYSTEM_SHUT_DOWN_TIME_ACK);
  expect(refused?.retCode).toBe(4613);
  await sanitizers().shutDown(2);
  await tellsPower(POWER_ON);
  await sanitizers().getAutoShutdownList(0, 14);
  const [list] = await hears(ble.CMD_GET_SYSTEM_SHUT_DOWN_TIME_ACK);
  expect(list?.taskList).toMatchObject([{ index: 0, effectType: EffectType.DISABLED }]);
});

test('its base finds the networks around, joins one, and the cloud tells that it is there', async () => {
  const { sanitizer, hears } = await atSanitizer();
  const { world } = simulated;
  sanitizer.accessory.network = undefined;
  sanitizer.notifyChange();
  await sanitizers().getWiFiList();
  const pages = await hears(ble.CMD_GET_WIFI_LIST_ACK, 3);
  const names = pages.flatMap(({ wifiList = [] }) => wifiList.map((one) => one.hotSpotName));
  expect(names).toEqual(world.wifi.regularNetworks.map(({ ssid }) => ssid));

  const { ssid, password } = world.wifi.joined;
  for (const [typed, result] of [
    ['wrong', 1],
    [password, 0],
  ] as const) {
    await sanitizers().sendNetworkInfo(ssid, typed, 3);
    const answers = await hears(ble.CMD_SEND_WIFI_INFO_ACK, 2);
    expect(answers.at(-1)).toEqual({ retCode: 0, dataType: 1, result });
  }
  const [left, back] = world.events.all('push').map(({ text = '' }) => JSON.parse(text));
  expect([left, back].map(({ data }) => JSON.parse(data).status)).toEqual([0, 1]);
});
