import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { EventType } from '@orsel/foundation/constants/EventType';
import { webPages } from '@orsel/foundation/constants/webPages';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { strings } from '@orsel/i18n/strings';
import { purchases } from '@orsel/purchase/logic/PayController';
import { cardFor } from '@orsel/testing/cardFor';
import { createLockOwner } from '@orsel/testing/createLockOwner';
import { openWebPage } from '@orsel/testing/openWebPage';
import { waitUntil } from '@orsel/testing/waitUntil';
import { monitorSessions } from '@simulator/cloud/DoorMonitorSessions';
import { simulatedWorld } from '@simulator/testing';
import { action } from 'mobx';
import { TempPasswordWebviewPageStore } from './older/TempPasswordWebviewPageStore';
import { createPageStore } from './pageStores';
import type { WebPageParams } from './WebPageParams';

const simulated = simulatedWorld();
const { WEB_VIEW_TYPE: kind } = webPages;

afterEach(clearCache);

async function atHome() {
  const { generalLock, user } = createLockOwner(simulated.world, 'W7');
  return { generalLock, lockInfo: await cardFor(user, generalLock.deviceId) };
}

const open = (page: WebPageParams, abilities?: object) =>
  openWebPage(createPageStore(page), abilities);

describe('what a page with the door’s camera leaves open is closed', () => {
  const visit = { type: 0, params: { tid: 'visit' } };
  const look = { type: 1, params: { tid: 'look' } };

  test.each<[string, (readonly [cmd: number, data?: unknown])[], string[]]>([
    ['a visit that the user walks away from', [[5, visit]], ['cancel visit']],
    ['no visit that the page has ended', [[5, visit], [3]], []],
    ['a look, however it ends', [[6, look], [3]], ['close look']],
    [
      'what the page has told last',
      [
        [5, visit],
        [6, look],
      ],
      ['close look'],
    ],
    ['a look of which the page has told nothing', [[5, visit], [5]], ['close task']],
    ['a look, when the page has told nonsense', [[5, 'visit']], ['close task']],
  ])('%s', async (_, said, closed) => {
    const calls: string[] = [];
    const locks = generalLocks();
    const note = (what: string) => (told: unknown) => {
      calls.push(`${what} ${typeof told === 'string' ? told : Object(told).tid}`);
      return Promise.resolve({ data: undefined as never });
    };
    jest.spyOn(locks, 'callCancelUnlockApi').mockImplementation(note('cancel'));
    jest.spyOn(locks, 'callCloseRemoteVideoLookApi').mockImplementation(note('close'));
    jest.spyOn(locks, 'closeRemoteVideoLook').mockImplementation(note('close'));
    const { say, close, answers } = open({ type: kind.VIDEO_MONITOR, tid: 'task' });
    for (const [cmd, data] of said) {
      say(cmd, data);
    }
    expect(calls).toEqual([]);
    close();
    expect([calls, answers]).toEqual([closed, []]);
    jest.restoreAllMocks();
  });

  test.each([true, false])('and somebody else can look (another app: %s)', async (isOtherApp) => {
    const { lockInfo } = await atHome();
    const { tid } = monitorSessions(simulated.world).start(lockInfo.deviceId);
    const { close, steps } = open({ type: kind.VIDEO_MONITOR, lockInfo, tid });
    if (isOtherApp) {
      simulated.world.phone.appState = 'background';
    } else {
      close();
    }
    await waitUntil(() => monitorSessions(simulated.world).running.length === 0);
    simulated.world.phone.appState = 'active';
    await waitUntil(() => steps.length === Number(isOtherApp));
  });
});

describe('a temporary password', () => {
  const order = {
    managePwd: '246810',
    validDateStr: '2027-01-01 10:00',
    duration: '1天',
    oneTime: 1,
  };

  test.each([
    [
      'among the settings',
      (lockInfo: CardDeviceInfoModel) => createPageStore({ type: 9, lockInfo }),
    ],
    [
      'on its own screen',
      (lockInfo: CardDeviceInfoModel) => new TempPasswordWebviewPageStore(lockInfo),
    ],
  ])('is made, found again and passed on by its page %s', async (_, storeFor) => {
    const { lockInfo } = await atHome();
    const { ask, say, close } = openWebPage(storeFor(lockInfo));
    const made = await ask(32, order, 'request');
    expect(made).toEqual({
      cmd: 32,
      retCode: 0,
      data: expect.objectContaining({ duration: 5, oneTime: 1, type: 1, e: expect.any(String) }),
    });
    const { tempPwd, randomB, c: counter, d: duration, e: extend } = Object(made?.data);
    const recipe = { managerPwd: order.managePwd, counter, randomB, duration, extend };
    expect(await ask(33, recipe)).toEqual({ cmd: 33, retCode: 0, data: tempPwd });
    expect(await ask(34, 'Y2lwaGVy')).toMatchObject({ retCode: 0, data: { encPwd: 'Y2lwaGVy' } });

    expect(await ask(32, { ...order, duration: '1 year' })).toEqual({ cmd: 32, retCode: 1 });
    expect(await ask(34)).toEqual({ cmd: 34, retCode: 1 });
    say(18, { message: tempPwd });
    expect(await simulated.world.events.next('share')).toMatchObject({ text: tempPwd });
    close();
  });

  test('has a screen whose page may ask for nothing else', async () => {
    const { lockInfo } = await atHome();
    const { say, answers, close } = openWebPage(new TempPasswordWebviewPageStore(lockInfo));
    for (const cmd of [4, 18, 55, 57, 64, 88]) {
      say(cmd);
    }
    expect(answers).toEqual([]);
    close();
  });
});

test('a lock’s new name is heard all over the app', () => {
  const names: string[] = [];
  const refresh = jest.fn();
  const stops = [
    AppEventBus.addListener(EventType.EVENT_TYPE_ON_CHANGE_DEVICE_NAME, (name) => names.push(name)),
    AppEventBus.addListener(EventType.EVENT_TYPE_ON_REFRESH_HOME_PAGE, refresh),
  ];
  const { say, close } = open({ type: kind.LOCK_SETTING });
  say(57, 'Blue door');
  say(57, { name: 'Blue door' });
  expect([names, refresh.mock.calls.length]).toEqual([['Blue door'], 1]);
  for (const stop of stops) {
    stop();
  }
  close();
});

test('a payment for which a page asks twice is opened once, until the user is back', () => {
  const pay = jest.spyOn(purchases(), 'toNativePay').mockReturnValue(new Promise(() => {}));
  const { say, screen, close } = open({ type: kind.PAY_PKG_BUY });
  const ask = () => say(51, { payMethod: 3, orderString: 'order' });
  ask();
  ask();
  expect(pay).toHaveBeenCalledTimes(1);
  screen.store.onAppStateChanged();
  ask();
  expect(pay).toHaveBeenCalledTimes(2);
  close();
});

test('the users’ page leads to what concerns one of them, and knows the key that it is about', async () => {
  const { lockInfo } = await atHome();
  const led: unknown[] = [];
  const abilities = Object.fromEntries(
    ['toEditLockUserInfoPage', 'toCustomThemePage', 'toVoiceMessagePage'].map((road) => [
      road,
      (user: unknown) => led.push([road, user]),
    ]),
  );
  const bj6AuthKeyInfo = { masterUid: '0C71', authType: 1, isBinding: false };
  const { say, ask, answers, screen, close } = open(
    { type: 25, lockInfo, bj6AuthKeyInfo },
    abilities,
  );
  const leo = { id: 2, userName: 'Leo' };
  for (const cmd of [65, 68, 69]) {
    say(cmd, leo);
    say(cmd, { id: 3 });
    say(cmd, { userName: 'Leo' });
    say(cmd);
  }
  const { store } = screen;
  const setInFront = action((isInFront: boolean) => {
    store.isFocused = isInFront;
  });
  // The second of two taps comes when the first has led on.
  setInFront(false);
  say(69, leo);
  const nameless = { id: 3, userName: '' };
  expect(led).toEqual(
    Object.keys(abilities).flatMap((road) => [
      [road, leo],
      [road, nameless],
    ]),
  );
  setInFront(true);
  store.onReturn();
  store.onReturn();
  expect(answers).toEqual([{ cmd: 66, retCode: 0, data: null }]);
  const answer = { cmd: 83, retCode: 0, requestId: 'r' };
  expect(await ask(83, undefined, 'r')).toEqual({ ...answer, data: bj6AuthKeyInfo });
  close();
  const other = open({ type: 19, lockInfo });
  expect(await other.ask(83, undefined, 'r')).toEqual(answer);
  other.close();
});

test('whether a lock has taken somebody’s phone is told on the page of that lock', async () => {
  const { lockInfo } = await atHome();
  const { popup, press, close } = open({ type: kind.USER_LIST, lockInfo });
  const push = (deviceId: string | undefined, result: number) =>
    AppEventBus.emit(EventType.EVENT_TYPE_ON_RECEIVE_PUSH_MESSAGE, {
      type: 6,
      deviceId,
      data: { result, phoneNumber: '13800000002' },
    });
  push('another', 0);
  expect(popup()).toBeUndefined();
  push(lockInfo.deviceId, 446);
  expect(popup()?.headerTitle).toBe(strings('lockUserListPage.shareFailTitle'));
  press(strings('common.IKnowTxt'));
  push(undefined, 0);
  await waitUntil(() => popup() !== undefined);
  press(strings('lockUserListPage.shareSuccessBtnTitle'));
  const { text } = await simulated.world.events.next('share');
  expect(text).toMatch(/^【Tolvin智能】.*13800000002/);
  close();
});

/** The same numbers from 0 to 1 every time. */
function seeded(seed: number) {
  let state = seed;
  return () => {
    state = (state * 48_271) % 2_147_483_647;
    return state / 2_147_483_647;
  };
}

test('nonsense leaves every page working, and what has to be answered is', async () => {
  const { lockInfo } = await atHome();
  const random = seeded(7);
  const oneOf = <Item>(items: readonly Item[]) =>
    items[Math.floor(random() * items.length)] as Item;
  const values = ['', '{', 'x', -1, 0, 1e99, null, undefined, true, [], [[]], {}, { message: {} }];
  const fields = ['type', 'params', 'id', 'userName', 'managePwd', 'duration', 'url', 'payMethod'];
  const commands = Object.values(webPages.H5_MESSAGE_CMD).filter((cmd) => typeof cmd === 'number');
  const aboutPasswords = [32, 33, 34];
  const count = Number(process.env.NONSENSE ?? 400);
  for (const type of [2, 5, 11, 19]) {
    const { post, ask, answers, close } = open({ type, lockInfo });
    let questions = 0;
    for (let said = 0; said < count; said += 1) {
      const cmd = oneOf([...commands, ...values]);
      const data = random() < 0.5 ? oneOf(values) : { [oneOf(fields)]: oneOf(values) };
      const text = JSON.stringify({ cmd, data, requestId: said });
      const isCut = random() < 0.2;
      post(isCut ? text.slice(1 + Math.floor(random() * text.length)) : text);
      questions += Number(type === 5 && !isCut && aboutPasswords.includes(Number(cmd)));
    }
    expect(await ask(4, 'heavy')).toEqual({ cmd: 4, retCode: 0, data: 'ok' });
    await waitUntil(
      () => answers.filter(({ cmd }) => aboutPasswords.includes(cmd)).length === questions,
    );
    close();
  }
});
