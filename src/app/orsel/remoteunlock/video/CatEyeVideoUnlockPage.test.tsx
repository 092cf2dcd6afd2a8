/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { lateToasts, toasts } from '@orsel/framework/hud/toasts';
import { strings } from '@orsel/i18n/strings';
import { createLockOwner } from '@orsel/testing/createLockOwner';
import { fastForward, freezeTime } from '@orsel/testing/fakeTime';
import { openScreen } from '@orsel/testing/openScreen';
import { openStore } from '@orsel/testing/openStore';
import { signInAndLoadCard } from '@orsel/testing/signInAndLoadCard';
import { unwrap } from '@orsel/testing/unwrap';
import { waitUntil } from '@orsel/testing/waitUntil';
import { faults } from '@simulator/cloud/Faults';
import { type Visit, visits } from '@simulator/cloud/Visits';
import { storedObjects } from '@simulator/net/uploads';
import { simulatedWorld } from '@simulator/testing';
import { screen } from '@testing-library/react';
import { runInAction, when } from 'mobx';
import { fetchVisitor } from '../visit/Visitor';
import { CatEyeVideoUnlockPage } from './CatEyeVideoUnlockPage';
import { CatEyeVideoUnlockPageStore } from './CatEyeVideoUnlockPageStore';

const app = simulatedWorld();
afterEach(() => jest.useRealTimers());
const eventCount = (title: string) =>
  app.world.events.all('world').filter((event) => event.title === title).length;

async function ring() {
  const { world } = app;
  const { generalLock, user } = createLockOwner(world);
  const lockInfo = await signInAndLoadCard(user, generalLock.deviceId);
  const visit = visits(world).ring(lockInfo.lockSn, 'video');
  const remoteTask = (await unwrap(fetchVisitor(lockInfo)))?.call;
  if (!remoteTask) {
    throw new Error('No visitor is calling');
  }
  return { visit, params: { lockInfo, remoteTask } };
}

async function openIncomingCall() {
  const { visit, params } = await ring();
  const notices: string[] = [];
  AppEventBus.addListener(EventType.EVENT_TYPE_ON_REMOTE_UNLOCK_OTHER_OPT, ({ content }) =>
    notices.push(content),
  );
  const openedScreen = openScreen(CatEyeVideoUnlockPage, params);
  const { press, waitForText } = openedScreen;
  await waitForText('有视频对讲请求...');
  const unlock = async (password: string) => {
    await press('开锁');
    for (const digit of password) {
      await press(digit);
    }
  };
  return { ...openedScreen, visit, notices, unlock };
}

test('opens the door after a cancelled hang-up and a wrong password', async () => {
  const { visit, press, waitForText, unlock } = await openIncomingCall();
  expect(eventCount('The microphone is on')).toBe(0);
  await press('接听');
  await waitForText('00:01');
  expect([eventCount('The microphone is on'), visit.answeredBy?.nickName]).toEqual([1, 'Robin']);
  await press('挂断');
  await press('取消');
  await unlock('000000');
  await press(/^重试/);
  for (const digit of '246810') {
    await press(digit);
  }
  await waitForText(/^远程开锁成功/);
  expect(visit.ending).toBe('opened');
  // The app has uploaded a picture of the visitor for the record of the visit.
  await waitUntil(() => storedObjects(app.world).size > 0);
  expect([...storedObjects(app.world).keys()]).toEqual([
    expect.stringMatching(/^visits.*door\.jpg$/),
  ]);
});

test('turns off the microphone and refuses the visitor when the user hangs up', async () => {
  const { visit, press, waitForText } = await openIncomingCall();
  await press('接听');
  await waitForText('麦克风已开');
  await press('挂断');
  await press('确定');
  await waitForText(/^已拒绝门锁/);
  await waitForText('麦克风已关');
  await waitUntil(() => visit.ending === 'refused');
});

test('shows that the visitor was refused, even if the video ends before the cloud responds', async () => {
  freezeTime();
  const { press, waitForText } = await fastForward(openIncomingCall());
  await fastForward(press('接听'));
  await fastForward(waitForText('00:01'));
  faults(app.world).set('OPT_REMOTE_UNLOCK_TASK_VKM', { delay: 7000 });
  for (const name of ['挂断', '确定', strings('common.dontWaitTxt')]) {
    await fastForward(press(name));
  }
  await fastForward(waitForText(/^已拒绝门锁/));
  expect(screen.queryByText('视频对讲失败')).toBeNull();
});

test('shows that the door has opened if the user hangs up just after unlocking it', async () => {
  freezeTime();
  const { press, waitForText, unlock } = await fastForward(openIncomingCall());
  await fastForward(press('接听'));
  await fastForward(waitForText('00:01'));
  // The user hangs up before the app knows that the door has opened.
  faults(app.world).set('CHECK_REMOTE_TASK_RESULT', { delay: 1500 });
  await fastForward(unlock('246810'));
  await fastForward(waitUntil(() => eventCount('The Z3R lock opens') === 1));
  faults(app.world).set('OPT_REMOTE_UNLOCK_TASK_VKM', { delay: 4500 });
  for (const name of ['挂断', '确定', strings('common.dontWaitTxt')]) {
    await fastForward(press(name));
  }
  await fastForward(waitForText(/^远程开锁成功/));
  // The cloud has rejected the refusal, but no toast says that somebody else has answered.
  expect(lateToasts.current).toBeUndefined();
});

test.each([
  ['succeeds', {}, 'refused'],
  ['fails', { status: 500 }, undefined],
])('drops the password if the user hangs up and the refusal %s', async (_, fault, ending) => {
  const { visit, press, waitForText, unlock } = await openIncomingCall();
  await press('接听');
  await waitForText('00:01');
  await unlock('24681');
  // The app needs this request before it can send the password or the refusal.
  const call = 'GENERAL_LOCK_GET_AUTH_DETAIL';
  faults(app.world).set(call, { delay: 1500, times: 1 });
  await press('0');
  await waitUntil(() => !faults(app.world).get(call));
  faults(app.world).set(call, fault);
  await press('挂断');
  await press('确定');
  await new Promise((resolve) => setTimeout(resolve, 2000));
  expect(visit.ending).toBe(ending);
  // Dropping the password isn't a failure.
  expect(toasts.current?.text).not.toBe(
    strings('errorMessage.ERROR_OPT_REMOTE_UNLOCK_REQUEST_ERROR'),
  );
});

test('mutes the call in the background and resumes it on return', async () => {
  const { press, waitForText } = await openIncomingCall();
  const { phone } = app.world;
  await press('接听');
  await waitForText('00:01');
  phone.appState = 'inactive';
  phone.appState = 'background';
  await waitUntil(() => eventCount('The microphone is muted') === 1);
  await waitUntil(() => eventCount('The speaker is muted') === 1);
  phone.appState = 'active';
  await waitUntil(() => eventCount('The microphone is on') === 2);
});

test('mutes the call while another screen covers it', async () => {
  const { params } = await ring();
  const store = new CatEyeVideoUnlockPageStore(params);
  const { unmount } = openStore(store);
  await waitUntil(() => store.link.hasPicture);
  const setFocused = (isFocused: boolean) => runInAction(() => Object.assign(store, { isFocused }));
  store.link.setMicrophone(true);
  setFocused(false);
  await waitUntil(() => eventCount('The microphone is muted') === 1);
  setFocused(true);
  await waitUntil(() => eventCount('The microphone is on') === 2);
  unmount();
});

test('ends an unanswered call after three minutes in the background', async () => {
  const { params } = await ring();
  const store = new CatEyeVideoUnlockPageStore(params);
  const { unmount } = openStore(store);
  await waitUntil(() => store.link.hasPicture);
  app.world.phone.appState = 'background';
  await waitUntil(() => store.appCurrentState === 'background');
  const later = Date.now() + 181_000;
  jest.spyOn(Date, 'now').mockReturnValue(later);
  await waitUntil(() => eventCount('The phone has left the video call') === 1);
  expect(store.ending?.reason).toBe('本次视频对讲已结束');
  unmount();
});

test('ends a call after three minutes and then closes the screen', async () => {
  const { params } = await ring();
  freezeTime();
  const store = new CatEyeVideoUnlockPageStore(params);
  const { popup, navigationCalls, unmount } = openStore(store);
  await fastForward(when(() => store.link.hasPicture));
  await fastForward(store.answer());
  const start = Date.now();
  await fastForward(when(() => popup()?.headerTitle === '视频对讲已被中止'));
  expect([Math.round((Date.now() - start) / 1000), navigationCalls]).toEqual([180, []]);
  expect([store.link.isMicrophoneOn, store.link.isSoundOn]).toEqual([false, false]);
  jest.advanceTimersByTime(5000);
  expect(navigationCalls).toEqual([['goBack']]);
  unmount();
});

test('lets the user answer or leave after a failed refusal', async () => {
  const { visit, press, waitForText } = await openIncomingCall();
  faults(app.world).set('OPT_REMOTE_UNLOCK_TASK_VKM', { status: 500 });
  await press('拒绝');
  await press('确定');
  await waitForText(strings('errorMessage.serverApiError'));
  expect([screen.queryByText(/^已拒绝门锁/), visit.ending]).toEqual([null, undefined]);
  const backButton = () => screen.queryByRole('button', { name: strings('common.backTxt') });
  expect(backButton()).not.toBeNull();
  faults(app.world).clear();
  await press('接听');
  await waitForText('00:01');
  expect(backButton()).toBeNull();
  await press('挂断');
  await press('确定');
  await waitForText(/^已拒绝门锁/);
  expect(visit.ending).toBe('refused');
});

test('lets the user answer again after a failed request', async () => {
  const { press, waitForText } = await openIncomingCall();
  faults(app.world).set('OPT_REMOTE_UNLOCK_TASK_VKM', { code: 7 });
  await press('接听');
  await waitForText(strings('errorMessage.ERROR_OPT_REMOTE_UNLOCK_REQUEST_ERROR'));
  faults(app.world).clear();
  await press('接听');
  await waitForText('00:01');
});

test.each<[string, (visit: Visit) => void, string]>([
  [
    'another user answers',
    (visit) => {
      visit.answeredBy = app.world.account('13800000002', { nickName: 'Leo' });
    },
    'Leo处理了远程开锁请求',
  ],
  [
    'the lock is opened on site',
    (visit) => visit.close('interrupted'),
    '发生本地开锁或管理，本次视频对讲被中止',
  ],
])('shows the reason on the home screen when %s', async (_, change, reason) => {
  const { visit, notices, expectNavigation } = await openIncomingCall();
  change(visit);
  await expectNavigation('goBack');
  expect(notices).toEqual([reason]);
});

test('keeps the microphone off if the user has chosen to answer muted', async () => {
  const { press, waitForText } = await openIncomingCall();
  await press('关闭麦克风和扬声器');
  await press('接听');
  await waitForText('00:01');
  expect(eventCount('The microphone is on')).toBe(0);
});
