/*
 * Tests the page stores from the outside: a store is opened with `openWebPage`, numbered commands
 * are sent as a page would send them, and the answers, cloud requests, app events or opened
 * screens are compared. Tests that need a lock first create one in the simulated world and sign in
 * as its owner. The last test sends pseudorandom messages to four kinds of page, to show that they
 * survive invalid input without losing answers.
 */
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { EventType } from '@orsel/foundation/constants/EventType';
import { webPages } from '@orsel/foundation/constants/webPages';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { strings } from '@orsel/i18n/strings';
import { purchases } from '@orsel/purchase/logic/PayController';
import { createLockOwner } from '@orsel/testing/createLockOwner';
import { openWebPage } from '@orsel/testing/openWebPage';
import { signInAndLoadCard } from '@orsel/testing/signInAndLoadCard';
import { waitUntil } from '@orsel/testing/waitUntil';
import { monitorSessions } from '@simulator/cloud/DoorMonitorSessions';
import { simulatedWorld } from '@simulator/testing';
import { action } from 'mobx';
import { TempPasswordWebviewPageStore } from './older/TempPasswordWebviewPageStore';
import { createPageStore } from './pageStores';
import type { WebPageParams } from './WebPageParams';

const simulated = simulatedWorld();
const { WEB_VIEW_TYPE: pageType } = webPages;

// Stores and controllers share cached session data, which must not reach the next test.
afterEach(clearCache);

/**
 * The order matters: the lock and its owner must exist before the sign-in, which loads the card of
 * that lock.
 */
async function createLock() {
  const { generalLock, user } = createLockOwner(simulated.world, 'W7');
  return { generalLock, lockInfo: await signInAndLoadCard(user, generalLock.deviceId) };
}

/**
 * Uses the store that the app would choose for the page type. The older password screen isn't
 * opened this way: its tests create the store themselves.
 */
const open = (page: WebPageParams, screenMethods?: object) =>
  openWebPage(createPageStore(page), screenMethods);

describe("closing a page with the lock's camera", () => {
  // Commands: 5 and 6 send the parameters for ending a visit or a session, 3 closes the page. The last column
  // contains the expected requests, each with the ID of the visit or session.
  const visit = { type: 0, params: { tid: 'visit' } };
  // `type` decides which request is expected when the screen closes: 'cancel' for 0, 'close' for
  // 1.
  const monitoring = { type: 1, params: { tid: 'look' } };

  test.each<[string, (readonly [cmd: number, data?: unknown])[], string[]]>([
    ['cancels a visit if the user leaves', [[5, visit]], ['cancel visit']],
    ["doesn't cancel a visit that the page has ended itself", [[5, visit], [3]], []],
    [
      'closes a monitoring session even if the page has ended it',
      [[6, monitoring], [3]],
      ['close look'],
    ],
    [
      'uses the last parameters from the page',
      [
        [5, visit],
        [6, monitoring],
      ],
      ['close look'],
    ],
    [
      'closes the session that the screen was opened with if the last parameters are missing',
      [[5, visit], [5]],
      ['close task'],
    ],
    [
      'closes the session that the screen was opened with if the parameters are invalid',
      [[5, 'visit']],
      ['close task'],
    ],
  ])('%s', async (_, messages, expectedCalls) => {
    const calls: string[] = [];
    const locks = generalLocks();
    // Stands in for a cloud request and notes its name and ID. Some of these functions get the ID
    // itself and others an object with a `tid`, so both forms are accepted: `'task'` and `{ tid:
    // 'task' }` each give 'close task'.
    const record = (operation: string) => (params: unknown) => {
      calls.push(`${operation} ${typeof params === 'string' ? params : Object(params).tid}`);
      return Promise.resolve({ data: undefined as never });
    };
    jest.spyOn(locks, 'callCancelUnlockApi').mockImplementation(record('cancel'));
    // Two functions can close a session. Both are recorded as 'close', so the expected calls don't
    // depend on which one the store uses.
    jest.spyOn(locks, 'callCloseRemoteVideoLookApi').mockImplementation(record('close'));
    jest.spyOn(locks, 'closeRemoteVideoLook').mockImplementation(record('close'));
    // 'task' is the session that the screen is opened with. It is expected in the result only when
    // the page's last parameters can't be used.
    const { sendCommand, unmount, answers } = open({ type: pageType.VIDEO_MONITOR, tid: 'task' });
    for (const [cmd, data] of messages) {
      sendCommand(cmd, data);
    }
    // The commands only store parameters or announce the end. No request may be sent while the
    // screen is still open.
    expect(calls).toEqual([]);
    unmount();
    // The requests must have been made by the time `unmount` returns, since nothing is awaited
    // here. The empty list shows that none of these commands is answered.
    expect([calls, answers]).toEqual([expectedCalls, []]);
    // The next test ends a session in the simulated cloud, so it needs the functions that were
    // replaced here.
    jest.restoreAllMocks();
  });

  test.each([true, false])(
    'ends the monitoring session when the user leaves the screen (by leaving the app: %s)',
    async (inBackground) => {
      const { lockInfo } = await createLock();
      // The session must be running in the cloud before the page opens, otherwise the wait for an
      // empty list would succeed at once and prove nothing.
      const { tid } = monitorSessions(simulated.world).start(lockInfo.deviceId);
      const { unmount, navigationCalls } = open({ type: pageType.VIDEO_MONITOR, lockInfo, tid });
      if (inBackground) {
        simulated.world.phone.appState = 'background';
      } else {
        unmount();
      }
      // The request to end the session is asynchronous, so the test waits for its effect in the
      // cloud.
      await waitUntil(() => monitorSessions(simulated.world).running.length === 0);
      // `Number(inBackground)` is the expected number of navigation calls: 1 after returning to
      // the app, 0 if the screen was unmounted directly.
      simulated.world.phone.appState = 'active';
      // If the user has only left the app, the screen closes when they return.
      await waitUntil(() => navigationCalls.length === Number(inBackground));
    },
  );
});

describe('temporary passwords', () => {
  // Commands: 32 creates a password, 33 computes it again, 34 signs its revocation, 18 shares it.
  const passwordParams = {
    managePwd: '246810',
    validDateStr: '2027-01-01 10:00',
    duration: '1天',
    oneTime: 1,
  };

  // The rows contain functions instead of stores, because a store needs a lock that is only
  // created while the test runs.
  test.each([
    [
      'the current screen',
      (lockInfo: CardDeviceInfoModel) => createPageStore({ type: 9, lockInfo }),
    ],
    [
      'the older screen',
      (lockInfo: CardDeviceInfoModel) => new TempPasswordWebviewPageStore(lockInfo),
    ],
  ])('creates, recomputes, revokes and shares a password on %s', async (_, storeFor) => {
    const { lockInfo } = await createLock();
    const { requestAnswer, sendCommand, unmount } = openWebPage(storeFor(lockInfo));
    // The answer must not contain the request ID. The page matches these answers by `cmd`.
    const created = await requestAnswer(32, passwordParams, 'request');
    // The lock identifies the validity period by its index: 5 is one day.
    expect(created).toEqual({
      cmd: 32,
      retCode: 0,
      data: expect.objectContaining({ duration: 5, oneTime: 1, type: 1, e: expect.any(String) }),
    });
    // The answer uses other field names than the command that computes the password again, so the
    // values are renamed before they are sent back.
    const { tempPwd, randomB, c: counter, d: duration, e: extend } = Object(created?.data);
    const storedParams = {
      managerPwd: passwordParams.managePwd,
      counter,
      randomB,
      duration,
      extend,
    };
    // The same management password, counter, random part and period must lead to the same
    // temporary password.
    expect(await requestAnswer(33, storedParams)).toEqual({ cmd: 33, retCode: 0, data: tempPwd });
    expect(await requestAnswer(34, 'Y2lwaGVy')).toMatchObject({
      retCode: 0,
      data: { encPwd: 'Y2lwaGVy' },
    });

    // '1 year' isn't a duration that the store can translate. These commands report failure with
    // 1, not with the general `FAILED`, and send no data.
    expect(await requestAnswer(32, { ...passwordParams, duration: '1 year' })).toEqual({
      cmd: 32,
      retCode: 1,
    });
    expect(await requestAnswer(34)).toEqual({ cmd: 34, retCode: 1 });
    sendCommand(18, { message: tempPwd });
    // Sharing reaches the simulated phone as an event, so the test waits for it.
    expect(await simulated.world.events.next('share')).toMatchObject({ text: tempPwd });
    unmount();
  });

  test('ignores the commands of other pages on the older screen', async () => {
    const { lockInfo } = await createLock();
    const { sendCommand, answers, unmount } = openWebPage(
      new TempPasswordWebviewPageStore(lockInfo),
    );
    // 18 belongs to this page, but needs a text to share.
    for (const cmd of [4, 18, 55, 57, 64, 88]) {
      sendCommand(cmd);
    }
    // Other pages answer command 4 with 'ok', so the missing answer shows that the older store
    // really ignores it.
    expect(answers).toEqual([]);
    unmount();
  });
});

test('notifies the app when the page renames the lock', () => {
  const names: string[] = [];
  const refresh = jest.fn();
  const subscriptions = [
    AppEventBus.addListener(EventType.EVENT_TYPE_ON_CHANGE_DEVICE_NAME, (name) => names.push(name)),
    AppEventBus.addListener(EventType.EVENT_TYPE_ON_REFRESH_HOME_PAGE, refresh),
  ];
  const { sendCommand, unmount } = open({ type: pageType.LOCK_SETTING });
  sendCommand(57, 'Blue door');
  // The name must be a plain text. This object must change nothing, which is why one name and one
  // refresh are expected after two commands.
  sendCommand(57, { name: 'Blue door' });
  expect([names, refresh.mock.calls.length]).toEqual([['Blue door'], 1]);
  // The event bus outlives the test, so these listeners would also receive the events of later
  // tests.
  for (const unsubscribe of subscriptions) {
    unsubscribe();
  }
  unmount();
});

test('ignores further payment requests until the user returns from the payment app', () => {
  // The promise never settles, so the first payment stays pending, as it does while the user is in
  // the payment app.
  const pay = jest.spyOn(purchases(), 'toNativePay').mockReturnValue(new Promise(() => {}));
  const { sendCommand, screen, unmount } = open({ type: pageType.PAY_PKG_BUY });
  const requestPayment = () => sendCommand(51, { payMethod: 3, orderString: 'order' });
  requestPayment();
  requestPayment();
  expect(pay).toHaveBeenCalledTimes(1);
  // The user has returned.
  screen.store.onAppStateChanged();
  requestPayment();
  // Three requests lead to two calls: the second request was dropped. The third is accepted
  // although the first payment is still pending, so it is the return to the app that lifts the
  // block.
  expect(pay).toHaveBeenCalledTimes(2);
  unmount();
});

test('opens the screens of a lock user, refreshes the page on return, and returns the building key', async () => {
  const { lockInfo } = await createLock();
  const opened: unknown[] = [];
  // Replaces the methods that open the three screens with functions that record their name and the
  // user they receive.
  const screenMethods = Object.fromEntries(
    ['toEditLockUserInfoPage', 'toCustomThemePage', 'toVoiceMessagePage'].map((method) => [
      method,
      (user: unknown) => opened.push([method, user]),
    ]),
  );
  const bj6AuthKeyInfo = { masterUid: '0C71', authType: 1, isBinding: false };
  const { sendCommand, requestAnswer, answers, screen, unmount } = open(
    { type: 25, lockInfo, bj6AuthKeyInfo },
    screenMethods,
  );
  // Commands: 65, 68 and 69 open a user's screens, 66 refreshes the page, 83 returns the key. Page 25 assigns
  // a key to a user, page 19 lists the users.
  const leo = { id: 2, userName: 'Leo' };
  // Each command is sent four times, but only the first two messages have an ID. That makes six
  // recorded calls for the three commands.
  for (const cmd of [65, 68, 69]) {
    sendCommand(cmd, leo);
    // A user without a name gets an empty name. Without an ID, the command is ignored.
    sendCommand(cmd, { id: 3 });
    sendCommand(cmd, { userName: 'Leo' });
    sendCommand(cmd);
  }
  const { store } = screen;
  // MobX expects changes to observable state to happen inside an action.
  const setFocused = action((isFocused: boolean) => {
    store.isFocused = isFocused;
  });
  // The second tap of a double tap arrives after the first has opened a screen.
  setFocused(false);
  sendCommand(69, leo);
  const nameless = { id: 3, userName: '' };
  // The methods are listed in the same order as the commands above, so the calls can be compared
  // in sequence. A third entry for `toVoiceMessagePage` would mean that the tap without focus was
  // handled.
  expect(opened).toEqual(
    Object.keys(screenMethods).flatMap((method) => [
      [method, leo],
      [method, nameless],
    ]),
  );
  setFocused(true);
  store.onReturn();
  // No screen was opened in between, so the page isn't refreshed again.
  store.onReturn();
  // Only one refresh was sent for two returns, and none of the commands that open a screen was
  // answered.
  expect(answers).toEqual([{ cmd: 66, retCode: 0, data: null }]);
  const answer = { cmd: 83, retCode: 0, requestId: 'r' };
  expect(await requestAnswer(83, undefined, 'r')).toEqual({ ...answer, data: bj6AuthKeyInfo });
  unmount();
  const otherPage = open({ type: 19, lockInfo });
  // The list page has no key to return, but still answers with success. `toEqual` treats an
  // undefined `data` like a missing one, so the shared `answer` fits.
  expect(await otherPage.requestAnswer(83, undefined, 'r')).toEqual(answer);
  otherPage.unmount();
});

test('shows whether the lock has added a phone number, only on the page of that lock', async () => {
  const { lockInfo } = await createLock();
  const { popup, pressPopupButton, unmount } = open({ type: pageType.USER_LIST, lockInfo });
  // Imitates the message that the cloud pushes after the lock has handled a phone number. A
  // `result` of 0 leads to the success popup, and 446 to the failure popup.
  const push = (deviceId: string | undefined, result: number) =>
    AppEventBus.emit(EventType.EVENT_TYPE_ON_RECEIVE_PUSH_MESSAGE, {
      type: 6,
      deviceId,
      data: { result, phoneNumber: '13800000002' },
    });
  push('another', 0);
  // Checked right after the message for another lock, before one for this lock could open a popup.
  expect(popup()).toBeUndefined();
  // 446: the user's password was wrong.
  push(lockInfo.deviceId, 446);
  expect(popup()?.headerTitle).toBe(strings('lockUserListPage.shareFailTitle'));
  pressPopupButton(strings('common.IKnowTxt'));
  // A message without a device ID may be about this lock.
  push(undefined, 0);
  await waitUntil(() => popup() !== undefined);
  // The button of the success popup shares an invitation, which must contain the phone number from
  // the message.
  pressPopupButton(strings('lockUserListPage.shareSuccessBtnTitle'));
  const { text } = await simulated.world.events.next('share');
  expect(text).toMatch(/^【Tolvin智能】.*13800000002/);
  unmount();
});

/** Returns the same sequence of numbers between 0 and 1 on each run. */
function createSeededRandom(seed: number) {
  // Must not be 0 or a multiple of the modulus: the sequence would then consist of zeros.
  let state = seed;
  return () => {
    // The product stays below 2^53, so it is exact. The seed 7 gives 7 × 48271 = 337897 as the
    // first state, and so about 0.00016 as the first number.
    state = (state * 48_271) % 2_147_483_647;
    return state / 2_147_483_647;
  };
}

test('ignores invalid messages, but answers each command about temporary passwords', async () => {
  const { lockInfo } = await createLock();
  const random = createSeededRandom(7);
  // `random()` stays below 1, so the index stays below the length. For the 13 `values`, 0.5 gives
  // index 6, which is null.
  const pickRandom = <Item>(items: readonly Item[]) =>
    items[Math.floor(random() * items.length)] as Item;
  const values = ['', '{', 'x', -1, 0, 1e99, null, undefined, true, [], [[]], {}, { message: {} }];
  const fields = ['type', 'params', 'id', 'userName', 'managePwd', 'duration', 'url', 'payMethod'];
  // Keeps only the numbers, since `Object.values` of a numeric enum also returns the names.
  const commands = Object.values(webPages.H5_MESSAGE_CMD).filter((cmd) => typeof cmd === 'number');
  const passwordCommands = [32, 33, 34];
  // Set the environment variable NONSENSE to try more messages.
  const messageCount = Number(process.env.NONSENSE ?? 400);
  // Monitoring, lock settings, purchase and lock users.
  for (const type of [2, 5, 11, 19]) {
    const { postMessage, requestAnswer, answers, unmount } = open({ type, lockInfo });
    let expectedAnswers = 0;
    for (let index = 0; index < messageCount; index += 1) {
      // The invalid values are mixed in with the real commands, so `cmd` itself can be a text, an
      // object or missing.
      const cmd = pickRandom([...commands, ...values]);
      const data =
        random() < 0.5 ? pickRandom(values) : { [pickRandom(fields)]: pickRandom(values) };
      // `JSON.stringify` leaves out undefined fields, so such a message lacks its `cmd` or its
      // `data`.
      const text = JSON.stringify({ cmd, data, requestId: index });
      // About a fifth of the messages lose their beginning. At least the opening brace is cut off,
      // so the rest isn't valid JSON and no answer is expected.
      const isTruncated = random() < 0.2;
      postMessage(isTruncated ? text.slice(1 + Math.floor(random() * text.length)) : text);
      // Of these pages, only the lock settings (5) have commands for temporary passwords.
      expectedAnswers += Number(
        type === 5 && !isTruncated && passwordCommands.includes(Number(cmd)),
      );
    }
    // The app still answers other commands, such as 4 (vibrate).
    expect(await requestAnswer(4, 'heavy')).toEqual({ cmd: 4, retCode: 0, data: 'ok' });
    // Answers about passwords may arrive later than the one above and mixed with others, so they
    // are counted by `cmd`. On the three other pages the expected count is 0.
    await waitUntil(
      () => answers.filter(({ cmd }) => passwordCommands.includes(cmd)).length === expectedAnswers,
    );
    unmount();
  }
});
