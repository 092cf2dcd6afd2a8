/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */

import { EventType } from '@orsel/foundation/constants/EventType';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { currentSignInId } from '@orsel/foundation/session/signOutCallbacks';
import { strings } from '@orsel/i18n/strings';
import { openScreen } from '@orsel/testing/openScreen';
import { setCurrentUser } from '@orsel/testing/setCurrentUser';
import { signInAndLoadCard } from '@orsel/testing/signInAndLoadCard';
import { unwrap } from '@orsel/testing/unwrap';
import { waitUntil } from '@orsel/testing/waitUntil';
import { type Fault, faults } from '@simulator/cloud/Faults';
import { type Visit, visits } from '@simulator/cloud/Visits';
import { simulatedWorld } from '@simulator/testing';
import { seedSampleWorld } from '@simulator/world/sampleWorld';
import { screen } from '@testing-library/react';
import { fetchVisitor } from '../visit/Visitor';
import { CatEyePhotoUnlockPage } from './CatEyePhotoUnlockPage';

const simulated = simulatedWorld();
const leo = () => simulated.world.account('13800000002', { nickName: 'Leo' });

/**
 * A visitor rings at one of Robin's doors, and Robin opens the screen. "Garage" has a Tolvin lock, "Front
 * door" a General lock and "Studio" a D1 lock.
 */
async function answerAt(door: string, beforeOpening?: (visit: Visit) => void) {
  const { world } = simulated;
  seedSampleWorld(world);
  const robin = world.account('13800000001');
  const row = robin.cardRows().find(({ nickname }) => nickname === door);
  const lockInfo = await signInAndLoadCard(world.signIn(robin), row?.deviceId ?? '');
  const visit = visits(world).ring(lockInfo.sn, 'photo');
  const visitor = await unwrap(fetchVisitor(lockInfo));
  if (!visitor) {
    throw new Error('No visitor is waiting');
  }
  beforeOpening?.(visit);
  // Messages for the home screen, which shows them after this screen has closed.
  const notices: string[] = [];
  AppEventBus.addListener(EventType.EVENT_TYPE_ON_REMOTE_UNLOCK_OTHER_OPT, ({ content }) =>
    notices.push(content),
  );
  const openedScreen = openScreen(CatEyePhotoUnlockPage, { lockInfo, visitor });
  const { press } = openedScreen;
  const unlock = async (password: string) => {
    await press('开锁');
    for (const digit of password) {
      await press(digit);
    }
  };
  return { ...openedScreen, lockInfo, visit, notices, unlock };
}

test.each([
  ['Garage', '135790'],
  ['Front door', '246810'],
  ['Studio', '246810'],
])('opens the lock %s for a visitor', async (door, password) => {
  const { visit, waitForText, unlock, unmount, notices } = await answerAt(door);
  await unlock(password);
  await waitForText('远程开锁成功');
  expect(visit.ending).toBe('opened');
  // The home screen doesn't repeat the outcome.
  unmount();
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(notices).toEqual([]);
});

test("loads the lock's profile if it is missing, then opens the door", async () => {
  const { lockInfo, waitForText, unlock } = await answerAt('Garage');
  lockInfo.featuresProfile = null;
  await unlock('135790');
  await waitForText('远程开锁成功');
});

test('shows an error after a wrong password', async () => {
  const { visit, waitForText, unlock } = await answerAt('Front door');
  await unlock('000000');
  await waitForText('输入的密码不正确');
  expect(visit.ending).toBe('wrongPassword');
});

test.each([
  ['135790', 'opened', '远程开锁成功'],
  ['000000', 'wrongPassword', '远程开锁失败'],
])(
  'shows the outcome of the password %s after the user has left (%s)',
  async (password, ending, message) => {
    const { visit, unlock, unmount, notices } = await answerAt('Garage');
    await unlock(password);
    unmount();
    await waitUntil(() => visit.ending === ending);
    // The outcome also appears if the app was in the background for ten minutes.
    const later = Date.now() + 600_000;
    jest.spyOn(Date, 'now').mockReturnValue(later);
    await waitUntil(() => notices.length > 0);
    expect(notices).toEqual([message]);
  },
);

test('shows the outcome of a D1 lock after leaving, even if the cloud no longer lists the visitor', async () => {
  const { visit, lockInfo, unlock, unmount, notices } = await answerAt('Studio');
  await unlock('246810');
  unmount();
  await waitUntil(() => visit.ending === 'opened');
  expect(await unwrap(fetchVisitor(lockInfo))).toBeNull();
  await waitUntil(() => notices.length > 0);
  expect(notices).toEqual(['远程开锁成功']);
});

test.each(['Studio', 'Front door'])(
  'shows on return to the app that the lock %s has not opened',
  async (door) => {
    const { unlock, waitForText, visit, navigationCalls } = await answerAt(door);
    await unlock('000000');
    simulated.world.phone.appState = 'background';
    await waitUntil(() => visit.ending !== undefined);
    simulated.world.phone.appState = 'active';
    await waitForText('远程开锁失败');
    // Waits for the other requests that the return to the app has started.
    await new Promise((resolve) => setTimeout(resolve, 300));
    expect(navigationCalls).toEqual([]);
  },
);

// The app needs these requests before it can send the password.
test.each([
  ['Studio', 'CHECK_REMOTE_TASK_RESULT', '246810'],
  ['Studio', 'GET_LOCK_AUTH_INFO', '246810'],
  ['Front door', 'GENERAL_LOCK_GET_AUTH_DETAIL', '246810'],
  ['Garage', 'GET_LOCK_CERT', '135790'],
])("doesn't open the lock %s if the app was suspended during %s", async (door, call, password) => {
  const { unlock, waitForText, visit } = await answerAt(door);
  await unlock(password);
  faults(simulated.world).set(call, { delay: 300, times: 1 });
  await waitUntil(() => !faults(simulated.world).get(call));
  const later = Date.now() + 60_000;
  jest.spyOn(Date, 'now').mockReturnValue(later);
  await waitForText('远程开锁失败');
  // The visitor is still waiting, and the user can answer again.
  await waitForText('呼叫已接通，是否开锁？');
  expect(visit.ending).toBeUndefined();
});

test("doesn't open the door after the user has signed out", async () => {
  const { unlock, unmount, visit } = await answerAt('Studio');
  faults(simulated.world).set('CHECK_REMOTE_TASK_RESULT', { delay: 100 });
  await unlock('246810');
  unmount();
  clearCache();
  await new Promise((resolve) => setTimeout(resolve, 400));
  expect(visit.ending).toBeUndefined();
});

test('lets the user answer again after a failed request', async () => {
  const { waitForText, unlock } = await answerAt('Garage');
  faults(simulated.world).set('OPT_REMOTE_UNLOCK_TASK_VKM', { status: 500 });
  await unlock('135790');
  await waitForText(strings('errorMessage.serverApiError'));
  faults(simulated.world).clear();
  await unlock('135790');
  await waitForText('远程开锁成功');
});

test.each([
  ['Front door', 'OPT_REMOTE_UNLOCK_TASK_VKM'],
  ['Studio', 'OPT_REMOTE_UNLOCK_TASK'],
])(
  'shows a failure if the response of the lock %s is lost, then the actual outcome',
  async (door, call) => {
    const { waitForText, unlock } = await answerAt(door);
    faults(simulated.world).set(call, { cut: true });
    await unlock('246810');
    await waitForText('远程开锁失败');
    await waitForText('远程开锁成功');
  },
);

test.each<[string, Fault]>([
  ['远程开锁失败', { status: 500 }],
  // The lock hasn't carried out the command yet, so the user can answer again.
  ['呼叫已接通，是否开锁？', { code: 0, data: { code: 0 } }],
])('tells a user who has left at "%s" that the door has opened', async (caption, fault) => {
  const { waitForText, unlock, unmount, notices } = await answerAt('Front door');
  faults(simulated.world).set('OPT_REMOTE_UNLOCK_TASK_VKM', { cut: true });
  faults(simulated.world).set('CHECK_REMOTE_TASK_RESULT', fault);
  await unlock('246810');
  await waitForText('远程开锁失败');
  await waitForText(caption);
  unmount();
  faults(simulated.world).clear();
  await waitUntil(() => notices.length > 0);
  expect(notices).toEqual(['远程开锁成功']);
});

test('shows the outcome only once if the user answers on a new screen after a failure', async () => {
  const { lockInfo, waitForText, unlock, unmount, notices } = await answerAt('Front door');
  const visitor = await unwrap(fetchVisitor(lockInfo));
  faults(simulated.world).set('OPT_REMOTE_UNLOCK_TASK_VKM', { status: 500 });
  faults(simulated.world).set('CHECK_REMOTE_TASK_RESULT', { status: 500 });
  await unlock('246810');
  await waitForText('远程开锁失败');
  unmount();
  faults(simulated.world).clear();
  if (visitor) {
    openScreen(CatEyePhotoUnlockPage, { lockInfo, visitor });
  }
  await unlock('246810');
  await waitForText('远程开锁成功');
  // The first screen's answer is checked every two seconds.
  await new Promise((resolve) => setTimeout(resolve, 2500));
  expect(notices).toEqual([]);
});

test('closes the screen and names the user who answered first', async () => {
  const { notices, expectNavigation } = await answerAt('Studio', (visit) =>
    visit.close('refused', leo()),
  );
  await expectNavigation('goBack');
  expect(notices).toEqual(['Leo已拒绝远程开锁请求']);
});

test('shows that the request has timed out, then closes', async () => {
  const { visit, waitForText, expectNavigation, navigationCalls } = await answerAt('Front door');
  visit.close('timedOut');
  await waitForText('远程开锁超时');
  expect(navigationCalls).toEqual([]);
  const later = Date.now() + 6000;
  jest.spyOn(Date, 'now').mockReturnValue(later);
  await expectNavigation('goBack');
});

test('closes at once after a refusal, and drops the tapped notification of the same visitor', async () => {
  const { visit, press, expectNavigation, unmount } = await answerAt('Front door');
  // The notification's visitor can't be loaded, so the notification is still pending when the screen closes.
  faults(simulated.world).set('GET_REMOTE_UNLOCK_TASK', { status: 500 });
  // The user taps the visitor's notification.
  AppEventBus.emit(EventType.EVENT_TYPE_ON_NOTICE_HANDLE, { type: 1, data: visit.serial });
  await press('拒绝');
  await expectNavigation('goBack');
  const onNotice = jest.fn();
  AppEventBus.addListener(EventType.EVENT_TYPE_ON_NOTICE_HANDLE, onNotice);
  unmount();
  await waitUntil(() => visit.ending === 'refused');
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(onNotice).not.toHaveBeenCalled();
});

// Only D1 locks accept another ring while a request is pending.
test.each(['', ' and the user taps the notification'])(
  'reuses the password if the visitor rings at a D1 lock again%s',
  async (tapped) => {
    const { visit, unlock, waitForText, navigationCalls } = await answerAt('Studio');
    await unlock('246810');
    const next = visits(simulated.world).ring(visit.serial);
    if (tapped) {
      AppEventBus.emit(EventType.EVENT_TYPE_ON_NOTICE_HANDLE, { type: 1, data: visit.serial });
    }
    await waitForText('远程开锁成功');
    expect([next.ending, navigationCalls]).toEqual(['opened', []]);
  },
);

test("doesn't reuse the password for somebody who rings just after the door has opened", async () => {
  const { visit, unlock, expectNavigation } = await answerAt('Studio');
  await unlock('246810');
  await waitUntil(() => visit.ending === 'opened');
  // The app doesn't know yet that the door has opened.
  faults(simulated.world).set('CHECK_REMOTE_TASK_RESULT', { delay: 1000 });
  await new Promise((resolve) => setTimeout(resolve, 100));
  const next = visits(simulated.world).ring(visit.serial, 'photo');
  AppEventBus.emit(EventType.EVENT_TYPE_ON_NOTICE_HANDLE, { type: 1, data: visit.serial });
  await expectNavigation('replace', 'catEyePhotoUnlock', replacedBy(next));
  expect(next.ending).toBeUndefined();
});

test("doesn't reuse the password for somebody who rings before the app knows that it was accepted", async () => {
  const { visit, unlock, expectNavigation } = await answerAt('Studio');
  faults(simulated.world).set('OPT_REMOTE_UNLOCK_TASK', { delay: 1000 });
  await unlock('246810');
  await waitUntil(() => visit.ending === 'opened');
  const next = visits(simulated.world).ring(visit.serial, 'photo');
  AppEventBus.emit(EventType.EVENT_TYPE_ON_NOTICE_HANDLE, { type: 1, data: visit.serial });
  await expectNavigation('replace', 'catEyePhotoUnlock', replacedBy(next));
  expect(next.ending).toBeUndefined();
});

test("doesn't open a D1 lock for the next visitor after another user has let the first one in", async () => {
  const { visit, unlock, notices } = await answerAt('Studio');
  const doorbell = visits(simulated.world);
  let next: Visit | undefined;
  // The app fetches the newest request just before it sends the password.
  jest.spyOn(doorbell, 'findPending').mockImplementationOnce((serial) => {
    visit.close('opened', leo());
    next = doorbell.ring(serial);
    return next;
  });
  await unlock('246810');
  await waitUntil(() => notices.length > 0);
  expect(notices).toEqual(['Leo远程开锁成功']);
  expect(next).toMatchObject({ ending: undefined });
});

test('keeps the keypad open if the visitor rings at a D1 lock again', async () => {
  const { visit, press, navigationCalls } = await answerAt('Studio');
  await press('开锁');
  const next = visits(simulated.world).ring(visit.serial, 'photo');
  AppEventBus.emit(EventType.EVENT_TYPE_ON_NOTICE_HANDLE, { type: 1, data: visit.serial });
  await new Promise((resolve) => setTimeout(resolve, 300));
  for (const digit of '246810') {
    await press(digit);
  }
  await waitUntil(() => next.ending === 'opened');
  expect(navigationCalls).toEqual([]);
});

test('ignores a late state of the previous ring at a D1 lock', async () => {
  const { visit, waitForText } = await answerAt('Studio');
  await waitForText('拒绝');
  const timedOut = { code: 0, data: { code: 5 } };
  faults(simulated.world).set('CHECK_REMOTE_TASK_RESULT', { ...timedOut, delay: 500, times: 1 });
  await waitUntil(() => !faults(simulated.world).get('CHECK_REMOTE_TASK_RESULT'));
  visits(simulated.world).ring(visit.serial, 'photo');
  AppEventBus.emit(EventType.EVENT_TYPE_ON_NOTICE_HANDLE, { type: 1, data: visit.serial });
  await new Promise((resolve) => setTimeout(resolve, 700));
  await waitForText('拒绝');
});

test('ignores a late failure to answer the previous ring at a D1 lock', async () => {
  const { visit, unlock, waitForText } = await answerAt('Studio');
  faults(simulated.world).set('OPT_REMOTE_UNLOCK_TASK', { delay: 500, code: 1, times: 1 });
  await unlock('246810');
  // Waits until the cloud has received the answer, which uses up the fault.
  await waitUntil(() => !faults(simulated.world).get('OPT_REMOTE_UNLOCK_TASK'));
  visits(simulated.world).ring(visit.serial);
  AppEventBus.emit(EventType.EVENT_TYPE_ON_NOTICE_HANDLE, { type: 1, data: visit.serial });
  await waitForText('远程开锁成功');
  // Stops the polling from correcting a wrong state before the last line checks it.
  faults(simulated.world).set('CHECK_REMOTE_TASK_RESULT', { status: 500 });
  await new Promise((resolve) => setTimeout(resolve, 600));
  await waitForText('远程开锁成功');
});

test('switches to the new request if the visitor rings again', async () => {
  const { visit, notices, expectNavigation } = await answerAt('Front door');
  const next = visits(simulated.world).ring(visit.serial, 'photo');
  await expectNavigation('replace', 'catEyePhotoUnlock', replacedBy(next));
  expect(notices).toEqual([]);
});

test('shows the next visitor if their notification is tapped after the door has opened', async () => {
  const { visit, unlock, waitForText, expectNavigation } = await answerAt('Garage');
  await unlock('135790');
  await waitForText('远程开锁成功');
  const next = visits(simulated.world).ring(visit.serial, 'photo');
  // 0 is a ring at a Tolvin lock. The type may be a string.
  AppEventBus.emit(EventType.EVENT_TYPE_ON_NOTICE_HANDLE, { type: '0', data: visit.serial });
  await expectNavigation('replace', 'catEyePhotoUnlock', replacedBy(next));
});

test('switches to a visitor at another door only after the current visit is over', async () => {
  const { unlock, waitForText, expectNavigation, unmount } = await answerAt('Garage');
  const notification = { type: 1, data: 'ANOTHER' };
  const tap = () => AppEventBus.emit(EventType.EVENT_TYPE_ON_NOTICE_HANDLE, notification);
  tap();
  await waitForText(strings('cardHomePage.otherVisitorTip'));
  await unlock('135790');
  await waitForText('远程开锁成功');
  tap();
  await expectNavigation('goBack');
  // The home screen receives the notification again and can now show that visitor.
  const received = new Promise((resolve) =>
    AppEventBus.addListener(EventType.EVENT_TYPE_ON_NOTICE_HANDLE, resolve),
  );
  unmount();
  expect(await received).toBe(notification);
});

const replacedBy = ({ tid }: Visit) => ({
  lockInfo: expect.anything(),
  visitor: expect.objectContaining({ tid }),
});

async function inBackground(action: () => void = () => undefined) {
  const { phone } = simulated.world;
  phone.appState = 'background';
  await new Promise((resolve) => setTimeout(resolve, 300));
  action();
  phone.appState = 'active';
}

test.each(['Studio', 'Front door', 'Garage'])(
  'replaces the previous visitor at the lock %s on return to the app',
  async (door) => {
    const { waitForText, expectNavigation, visit } = await answerAt(door);
    await waitForText('拒绝');
    let next = visit;
    await inBackground(() => {
      expect(screen.queryByText('拒绝')).toBeNull();
      visit.close('timedOut');
      next = visits(simulated.world).ring(visit.serial, 'photo');
    });
    await expectNavigation('replace', 'catEyePhotoUnlock', replacedBy(next));
  },
);

test('lets the user switch to another app while the keypad is open', async () => {
  const { visit, press } = await answerAt('Studio');
  await press('开锁');
  await inBackground();
  for (const digit of '246810') {
    await press(digit);
  }
  await waitUntil(() => visit.ending === 'opened');
});

test("doesn't open a D1 lock for somebody who rang while the keypad was in the background", async () => {
  const { visit, press, expectNavigation } = await answerAt('Studio');
  await press('开锁');
  // The user types the password before the app knows who is waiting now.
  faults(simulated.world).set('GET_REMOTE_UNLOCK_TASK', { delay: 500 });
  let next = visit;
  await inBackground(() => {
    next = visits(simulated.world).ring(visit.serial, 'photo');
  });
  for (const digit of '246810') {
    await press(digit);
  }
  await expectNavigation('replace', 'catEyePhotoUnlock', replacedBy(next));
  expect(next.ending).toBeUndefined();
});

test('lets the user answer again on return to the app after a failed answer', async () => {
  const { unlock, waitForText, navigationCalls } = await answerAt('Front door');
  faults(simulated.world).set('OPT_REMOTE_UNLOCK_TASK_VKM', { status: 500 });
  faults(simulated.world).set('CHECK_REMOTE_TASK_RESULT', { status: 500 });
  await unlock('246810');
  await waitForText('远程开锁失败');
  await inBackground(() => {
    faults(simulated.world).clear();
    // Longer than the countdown that closes the screen.
    const later = Date.now() + 15_000;
    jest.spyOn(Date, 'now').mockReturnValue(later);
  });
  await waitForText('拒绝');
  expect(navigationCalls).toEqual([]);
});

test('closes the keypad if somebody else rings at a D1 lock while the app is in the background', async () => {
  const { visit, press, expectNavigation } = await answerAt('Studio');
  await press('开锁');
  let next = visit;
  await inBackground(() => {
    // The state of the visit arrives before the new visitor.
    faults(simulated.world).set('GET_REMOTE_UNLOCK_TASK', { delay: 700, times: 1 });
    next = visits(simulated.world).ring(visit.serial, 'photo');
  });
  await expectNavigation('replace', 'catEyePhotoUnlock', replacedBy(next));
});

test("opens the door even if the state of the visit can't be loaded", async () => {
  const { visit, waitForText, unlock } = await answerAt('Front door');
  await waitForText('拒绝');
  faults(simulated.world).set('CHECK_REMOTE_TASK_RESULT', { status: 500 });
  await unlock('246810');
  await waitUntil(() => visit.ending === 'opened');
});

test("doesn't reuse the password if a visitor rings at a D1 lock while the app is in the background", async () => {
  const { visit, unlock, expectNavigation } = await answerAt('Studio');
  await unlock('246810');
  // The same visitor rings again. While the app is in the background, they leave and somebody else rings.
  const second = visits(simulated.world).ring(visit.serial);
  // Delays the check before the password is sent, until the user has returned to the app.
  faults(simulated.world).set('CHECK_REMOTE_TASK_RESULT', { delay: 1000 });
  let third = second;
  await inBackground(() => {
    second.close('left');
    third = visits(simulated.world).ring(visit.serial);
  });
  await expectNavigation('replace', 'catEyePhotoUnlock', replacedBy(third));
  expect(third.ending).toBeUndefined();
});

test.each([
  ['in another app', '远程开锁失败'],
  ['on another screen', strings('errorMessage.ERROR_OPT_REMOTE_UNLOCK_REQUEST_ERROR')],
])("doesn't open a D1 lock for somebody who rings while the user is %s", async (place, message) => {
  const { unlock, unmount, waitForText } = await answerAt('Studio');
  const doorbell = visits(simulated.world);
  let next: Visit | undefined;
  // The app fetches the newest request just before it sends the password.
  jest.spyOn(doorbell, 'findPending').mockImplementationOnce((serial) => {
    if (place === 'in another app') {
      simulated.world.phone.appState = 'background';
    } else {
      unmount();
    }
    next = doorbell.ring(serial);
    return next;
  });
  await unlock('246810');
  await waitForText(message);
  expect(next).toMatchObject({ ending: undefined });
});

test("doesn't reuse the password at a D1 lock after a failed answer", async () => {
  const { visit, unlock, waitForText } = await answerAt('Studio');
  faults(simulated.world).set('OPT_REMOTE_UNLOCK_TASK', { status: 500, times: 1 });
  await unlock('246810');
  await waitForText('远程开锁失败');
  // The visitor is still waiting, and the user can answer again.
  await waitForText('呼叫已接通，是否开锁？');
  const next = visits(simulated.world).ring(visit.serial);
  AppEventBus.emit(EventType.EVENT_TYPE_ON_NOTICE_HANDLE, { type: 1, data: visit.serial });
  await new Promise((resolve) => setTimeout(resolve, 300));
  expect(next.ending).toBeUndefined();
});

test("doesn't open a D1 lock for a stranger if the network failed while somebody else rang", async () => {
  const { visit, press, expectNavigation } = await answerAt('Studio');
  await press('开锁');
  faults(simulated.world).set('CHECK_REMOTE_TASK_RESULT', { unreachable: true });
  const doorbell = visits(simulated.world);
  doorbell.ring(visit.serial, 'photo').close('opened', leo());
  const stranger = doorbell.ring(visit.serial, 'photo');
  const later = Date.now() + 12_000;
  jest.spyOn(Date, 'now').mockReturnValue(later);
  for (const digit of '24681') {
    await press(digit);
  }
  faults(simulated.world).clear();
  await press('0');
  await expectNavigation('replace', 'catEyePhotoUnlock', replacedBy(stranger));
  expect(stranger.ending).toBeUndefined();
});

test('shows the next visitor at a D1 lock even if the screen is about to close', async () => {
  const { visit, unlock, waitForText, navigationCalls } = await answerAt('Studio');
  await unlock('246810');
  await waitForText('远程开锁成功');
  const next = visits(simulated.world).ring(visit.serial, 'photo');
  faults(simulated.world).set('CHECK_REMOTE_TASK_RESULT', { delay: 2500 });
  AppEventBus.emit(EventType.EVENT_TYPE_ON_NOTICE_HANDLE, { type: 1, data: visit.serial });
  const later = Date.now() + 6000;
  jest.spyOn(Date, 'now').mockReturnValue(later);
  await waitUntil(() => navigationCalls.length > 0);
  expect(navigationCalls).toEqual([['replace', 'catEyePhotoUnlock', replacedBy(next)]]);
});

test("doesn't sign the next user out if the session of the previous one has expired", async () => {
  const { unlock, unmount } = await answerAt('Studio');
  const { world } = simulated;
  const expired = { delay: 300, code: errorCodes.ERROR_HTTP_AUTH_EXPIRE };
  faults(world).set('CHECK_REMOTE_TASK_RESULT', expired);
  await unlock('246810');
  unmount();
  clearCache();
  await setCurrentUser(world.signIn(leo()));
  const signInId = currentSignInId();
  await new Promise((resolve) => setTimeout(resolve, 1000));
  expect(currentSignInId()).toBe(signInId);
});

test('says that an outcome is about the previous visitor', async () => {
  const { visit, unlock, expectNavigation, unmount, lockInfo, notices } = await answerAt('Studio');
  faults(simulated.world).set('CHECK_REMOTE_TASK_RESULT', { delay: 500 });
  await unlock('246810');
  await waitUntil(() => visit.ending === 'opened');
  let next = visit;
  await inBackground(() => {
    next = visits(simulated.world).ring(visit.serial);
  });
  await expectNavigation('replace', 'catEyePhotoUnlock', replacedBy(next));
  const visitor = await unwrap(fetchVisitor(lockInfo));
  if (visitor) {
    openScreen(CatEyePhotoUnlockPage, { lockInfo, visitor });
  }
  unmount();
  await waitUntil(() => notices.length > 0);
  expect(notices).toEqual(['上一位访客：远程开锁成功']);
});

test('leaves a tapped notification to the home screen if this screen closes before the visitor is loaded', async () => {
  const { visit, unmount } = await answerAt('Studio');
  faults(simulated.world).set('GET_REMOTE_UNLOCK_TASK', { status: 500 });
  const notification = { type: 1, data: visit.serial };
  AppEventBus.emit(EventType.EVENT_TYPE_ON_NOTICE_HANDLE, notification);
  const received = new Promise((resolve) =>
    AppEventBus.addListener(EventType.EVENT_TYPE_ON_NOTICE_HANDLE, resolve),
  );
  unmount();
  expect(await received).toBe(notification);
});
