/** @jest-environment ./src/app/orsel/testing/drawing.cjs */
import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { lateToasts } from '@orsel/framework/hud/toasts';
import { strings } from '@orsel/i18n/strings';
import { cardFor } from '@orsel/testing/cardFor';
import { createLockOwner } from '@orsel/testing/createLockOwner';
import { fastForward, freezeTime } from '@orsel/testing/fakeTime';
import { openScreen } from '@orsel/testing/openScreen';
import { openStore } from '@orsel/testing/openStore';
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
const happened = (title: string) =>
  app.world.events.all('world').filter((event) => event.title === title).length;

/** Somebody calls from Robin's door. */
async function ring() {
  const { world } = app;
  const { generalLock, user } = createLockOwner(world);
  const lockInfo = await cardFor(user, generalLock.deviceId);
  const visit = visits(world).ring(lockInfo.lockSn, 'video');
  const remoteTask = (await unwrap(fetchVisitor(lockInfo)))?.call;
  if (!remoteTask) {
    throw new Error('Nobody calls');
  }
  return { visit, params: { lockInfo, remoteTask } };
}

/** And Robin sees them. */
async function callFromDoor() {
  const { visit, params } = await ring();
  const news: string[] = [];
  AppEventBus.addListener(EventType.EVENT_TYPE_ON_REMOTE_UNLOCK_OTHER_OPT, ({ content }) =>
    news.push(content),
  );
  const opened = openScreen(CatEyeVideoUnlockPage, params);
  const { press, shows } = opened;
  await shows('有视频对讲请求...');
  const letIn = async (password: string) => {
    await press('开锁');
    for (const digit of password) {
      await press(digit);
    }
  };
  return { ...opened, visit, news, letIn };
}

test('the user answers, doesn’t hang up after all, mistypes the password, and then the door opens', async () => {
  const { visit, press, shows, letIn } = await callFromDoor();
  expect(happened('The door hears the phone')).toBe(0);
  await press('接听');
  await shows('00:01');
  expect([happened('The door hears the phone'), visit.answeredBy?.nickName]).toEqual([1, 'Robin']);
  await press('挂断');
  await press('取消');
  await letIn('000000');
  await press(/^重试/);
  for (const digit of '246810') {
    await press(digit);
  }
  await shows(/^远程开锁成功/);
  expect(visit.ending).toBe('opened');
  // The record of the visit gets its picture.
  await waitUntil(() => storedObjects(app.world).size > 0);
  expect([...storedObjects(app.world).keys()]).toEqual([
    expect.stringMatching(/^visits.*door\.jpg$/),
  ]);
});

test('who hangs up is unheard at once, and the visitor is refused', async () => {
  const { visit, press, shows } = await callFromDoor();
  await press('接听');
  await shows('麦克风已开');
  await press('挂断');
  await press('确定');
  await shows(/^已拒绝门锁/);
  await shows('麦克风已关');
  await waitUntil(() => visit.ending === 'refused');
});

test('a refusal is no failure, though the lock hangs up before the cloud has answered', async () => {
  freezeTime();
  const { press, shows } = await fastForward(callFromDoor());
  await fastForward(press('接听'));
  await fastForward(shows('00:01'));
  faults(app.world).set('OPT_REMOTE_UNLOCK_TASK_VKM', { delay: 7000 });
  for (const name of ['挂断', '确定', strings('common.dontWaitTxt')]) {
    await fastForward(press(name));
  }
  await fastForward(shows(/^已拒绝门锁/));
  expect(screen.queryByText('视频对讲失败')).toBeNull();
});

test('who hangs up on somebody they have let in is not told that others have', async () => {
  freezeTime();
  const { press, shows, letIn } = await fastForward(callFromDoor());
  await fastForward(press('接听'));
  await fastForward(shows('00:01'));
  faults(app.world).set('CHECK_REMOTE_TASK_RESULT', { delay: 1500 });
  await fastForward(letIn('246810'));
  await fastForward(waitUntil(() => happened('The Z3R lock opens') === 1));
  faults(app.world).set('OPT_REMOTE_UNLOCK_TASK_VKM', { delay: 4500 });
  for (const name of ['挂断', '确定', strings('common.dontWaitTxt')]) {
    await fastForward(press(name));
  }
  await fastForward(shows(/^远程开锁成功/));
  expect(lateToasts.current).toBeUndefined();
});

test('behind other apps nobody is heard, and on return the call goes on', async () => {
  const { press, shows } = await callFromDoor();
  const { phone } = app.world;
  await press('接听');
  await shows('00:01');
  phone.appState = 'inactive';
  phone.appState = 'background';
  await waitUntil(() => happened('The door no longer hears the phone') === 1);
  await waitUntil(() => happened('The phone is silent') === 1);
  phone.appState = 'active';
  await waitUntil(() => happened('The door hears the phone') === 2);
});

test('nor is anybody heard who has gone on to another screen', async () => {
  const { params } = await ring();
  const store = new CatEyeVideoUnlockPageStore(params);
  const { close } = openStore(store);
  await waitUntil(() => store.link.hasPicture);
  const show = (isFocused: boolean) => runInAction(() => Object.assign(store, { isFocused }));
  store.link.setMicrophone(true);
  show(false);
  await waitUntil(() => happened('The door no longer hears the phone') === 1);
  show(true);
  await waitUntil(() => happened('The door hears the phone') === 2);
  close();
});

test('nor does the phone stay there with a visitor whom nobody has answered', async () => {
  const { params } = await ring();
  const store = new CatEyeVideoUnlockPageStore(params);
  const { close } = openStore(store);
  await waitUntil(() => store.link.hasPicture);
  app.world.phone.appState = 'background';
  await waitUntil(() => store.appCurrentState === 'background');
  const later = Date.now() + 181_000;
  jest.spyOn(Date, 'now').mockReturnValue(later);
  await waitUntil(() => happened('The phone has left the video call') === 1);
  expect(store.ending?.reason).toBe('本次视频对讲已结束');
  close();
});

test('a call ends after three minutes, and its screen when that has been read', async () => {
  const { params } = await ring();
  freezeTime();
  const store = new CatEyeVideoUnlockPageStore(params);
  const { popup, steps, close } = openStore(store);
  await fastForward(when(() => store.link.hasPicture));
  await fastForward(store.answer());
  const start = Date.now();
  await fastForward(when(() => popup()?.headerTitle === '视频对讲已被中止'));
  expect([Math.round((Date.now() - start) / 1000), steps]).toEqual([180, []]);
  expect([store.link.isMicrophoneOn, store.link.isSoundOn]).toEqual([false, false]);
  jest.advanceTimersByTime(5000);
  expect(steps).toEqual([['goBack']]);
  close();
});

test('nobody is said to be refused who still waits', async () => {
  const { visit, press, shows } = await callFromDoor();
  faults(app.world).set('OPT_REMOTE_UNLOCK_TASK_VKM', { status: 500 });
  await press('拒绝');
  await press('确定');
  await shows(strings('errorMessage.serverApiError'));
  expect([screen.queryByText(/^已拒绝门锁/), visit.ending]).toEqual([null, undefined]);
  const wayBack = () => screen.queryByRole('button', { name: strings('common.backTxt') });
  expect(wayBack()).not.toBeNull();
  faults(app.world).clear();
  // Whoever answers them after all doesn't leave them by accident.
  await press('接听');
  await shows('00:01');
  expect(wayBack()).toBeNull();
  await press('挂断');
  await press('确定');
  await shows(/^已拒绝门锁/);
  expect(visit.ending).toBe('refused');
});

test('an answer that the cloud has not taken can be given again', async () => {
  const { press, shows } = await callFromDoor();
  faults(app.world).set('OPT_REMOTE_UNLOCK_TASK_VKM', { code: 7 });
  await press('接听');
  await shows(strings('errorMessage.ERROR_OPT_REMOTE_UNLOCK_REQUEST_ERROR'));
  faults(app.world).clear();
  await press('接听');
  await shows('00:01');
});

test.each<[string, (visit: Visit) => void, string]>([
  [
    'another phone takes over',
    (visit) => {
      visit.answeredBy = app.world.account('13800000002', { nickName: 'Leo' });
    },
    'Leo处理了远程开锁请求',
  ],
  [
    'somebody uses the lock',
    (visit) => visit.close('interrupted'),
    '发生本地开锁或管理，本次视频对讲被中止',
  ],
])('%s: the home screen tells why the call is gone', async (_, meanwhile, reason) => {
  const { visit, news, leads } = await callFromDoor();
  meanwhile(visit);
  await leads('goBack');
  expect(news).toEqual([reason]);
});

test('who answers in silence is not heard', async () => {
  const { press, shows } = await callFromDoor();
  await press('关闭麦克风和扬声器');
  await press('接听');
  await shows('00:01');
  expect(happened('The door hears the phone')).toBe(0);
});
