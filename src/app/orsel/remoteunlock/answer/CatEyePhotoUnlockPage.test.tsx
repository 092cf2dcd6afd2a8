/** @jest-environment ./src/app/orsel/testing/drawing.cjs */
import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { strings } from '@orsel/i18n/strings';
import { cardFor } from '@orsel/testing/cardFor';
import { openScreen } from '@orsel/testing/openScreen';
import { unwrap } from '@orsel/testing/unwrap';
import { waitUntil } from '@orsel/testing/waitUntil';
import { faults } from '@simulator/cloud/Faults';
import { type Visit, visits } from '@simulator/cloud/Visits';
import { simulatedWorld } from '@simulator/testing';
import { seedSampleWorld } from '@simulator/world/sampleWorld';
import { screen } from '@testing-library/react';
import { fetchVisitor } from '../visit/Visitor';
import { CatEyePhotoUnlockPage } from './CatEyePhotoUnlockPage';

const app = simulatedWorld();
const leo = () => app.world.account('13800000002', { nickName: 'Leo' });

/** Somebody rings at one of Robin's doors, and Robin comes to answer. `meanwhile`: before the screen opens. */
async function answerAt(door: string, meanwhile?: (visit: Visit) => void) {
  const { world } = app;
  seedSampleWorld(world);
  const robin = world.account('13800000001');
  const row = robin.cardRows().find(({ nickname }) => nickname === door);
  const lockInfo = await cardFor(world.signIn(robin), row?.deviceId ?? '');
  const visit = visits(world).ring(lockInfo.sn, 'photo');
  const visitor = await unwrap(fetchVisitor(lockInfo));
  if (!visitor) {
    throw new Error('Nobody is there');
  }
  meanwhile?.(visit);
  const news: string[] = [];
  AppEventBus.addListener(EventType.EVENT_TYPE_ON_REMOTE_UNLOCK_OTHER_OPT, ({ content }) =>
    news.push(content),
  );
  const opened = openScreen(CatEyePhotoUnlockPage, { lockInfo, visitor });
  const { press } = opened;
  const letIn = async (password: string) => {
    await press('开锁');
    for (const digit of password) {
      await press(digit);
    }
  };
  return { ...opened, lockInfo, visit, news, letIn };
}

test.each([
  ['Garage', '135790'],
  ['Front door', '246810'],
  ['Studio', '246810'],
])('%s opens for a visitor', async (door, password) => {
  const { visit, shows, letIn } = await answerAt(door);
  await letIn(password);
  await shows('远程开锁成功');
  expect(visit.ending).toBe('opened');
});

test('a visitor is let in though they have come before what the lock can do', async () => {
  const { lockInfo, shows, letIn } = await answerAt('Garage');
  lockInfo.featuresProfile = null;
  await letIn('135790');
  await shows('远程开锁成功');
});

test('whoever has typed a wrong password learns why the door stays closed', async () => {
  const { visit, shows, letIn } = await answerAt('Front door');
  await letIn('000000');
  await shows('输入的密码不正确');
  expect(visit.ending).toBe('wrongPassword');
});

test.each([
  ['135790', 'opened', '远程开锁成功'],
  ['000000', 'wrongPassword', '远程开锁失败'],
])(
  'who leaves as soon as they have typed %s still hears what comes of it',
  async (password, ending, word) => {
    const { visit, letIn, close, news } = await answerAt('Garage');
    await letIn(password);
    close();
    await waitUntil(() => visit.ending === ending);
    // Also after a while in the pocket.
    const later = Date.now() + 600_000;
    jest.spyOn(Date, 'now').mockReturnValue(later);
    await waitUntil(() => news.length > 0);
    expect(news).toEqual([word]);
  },
);

test('who has left a D1 lock hears that it has opened, though they look there again meanwhile', async () => {
  const { visit, lockInfo, letIn, close, news } = await answerAt('Studio');
  await letIn('246810');
  close();
  await waitUntil(() => visit.ending === 'opened');
  expect(await unwrap(fetchVisitor(lockInfo))).toBeNull();
  await waitUntil(() => news.length > 0);
  expect(news).toEqual(['远程开锁成功']);
});

test.each(['Studio', 'Front door'])(
  'back in the app, the user reads that %s has stayed closed',
  async (door) => {
    const { letIn, shows, visit, steps } = await answerAt(door);
    await letIn('000000');
    app.world.phone.appState = 'background';
    await waitUntil(() => visit.ending !== undefined);
    app.world.phone.appState = 'active';
    await shows('远程开锁失败');
    // Whatever else the return has begun may answer a moment later.
    await new Promise((pass) => setTimeout(pass, 300));
    expect(steps).toEqual([]);
  },
);

test('no door opens when the phone comes out of the pocket, long after the password', async () => {
  const { letIn, shows, visit } = await answerAt('Studio');
  faults(app.world).set('CHECK_REMOTE_TASK_RESULT', { delay: 300, times: 1 });
  await letIn('246810');
  const later = Date.now() + 60_000;
  jest.spyOn(Date, 'now').mockReturnValue(later);
  await shows('远程开锁失败');
  // The visitor still waits, and can be let in now.
  await shows('呼叫已接通，是否开锁？');
  expect(visit.ending).toBeUndefined();
});

test('an answer that the cloud has not taken can be given again', async () => {
  const { shows, letIn } = await answerAt('Garage');
  faults(app.world).set('OPT_REMOTE_UNLOCK_TASK_VKM', { status: 500 });
  await letIn('135790');
  await shows(strings('errorMessage.serverApiError'));
  faults(app.world).clear();
  await letIn('135790');
  await shows('远程开锁成功');
});

test('an answer that has failed is told so, but counts if it arrived unheard', async () => {
  const { shows, letIn } = await answerAt('Front door');
  faults(app.world).set('OPT_REMOTE_UNLOCK_TASK_VKM', { cut: true });
  await letIn('246810');
  await shows('远程开锁失败');
  await shows('远程开锁成功');
});

test('who comes too late hears who was first', async () => {
  const { news, leads } = await answerAt('Studio', (visit) => visit.close('refused', leo()));
  await leads('goBack');
  expect(news).toEqual(['Leo已拒绝远程开锁请求']);
});

test('a visitor who has gone away is told, and then the screen closes by itself', async () => {
  const { visit, shows, leads, steps } = await answerAt('Front door');
  visit.close('timedOut');
  await shows('远程开锁超时');
  expect(steps).toEqual([]);
  const later = Date.now() + 6000;
  jest.spyOn(Date, 'now').mockReturnValue(later);
  await leads('goBack');
});

test('whoever refuses somebody goes on at once, and is not led back to them', async () => {
  const { visit, press, leads, close } = await answerAt('Front door');
  faults(app.world).set('GET_REMOTE_UNLOCK_TASK', { status: 500 });
  AppEventBus.emit(EventType.EVENT_TYPE_ON_NOTICE_HANDLE, { type: 1, data: visit.serial });
  await press('拒绝');
  await leads('goBack');
  const hear = jest.fn();
  AppEventBus.addListener(EventType.EVENT_TYPE_ON_NOTICE_HANDLE, hear);
  close();
  await waitUntil(() => visit.ending === 'refused');
  await new Promise((pass) => setTimeout(pass, 50));
  expect(hear).not.toHaveBeenCalled();
});

test.each(['', ', though the user has tapped the notification'])(
  'who rings at a D1 lock again is let in with the same password%s',
  async (tapped) => {
    const { visit, letIn, shows, steps } = await answerAt('Studio');
    await letIn('246810');
    const next = visits(app.world).ring(visit.serial);
    if (tapped) {
      AppEventBus.emit(EventType.EVENT_TYPE_ON_NOTICE_HANDLE, { type: 1, data: visit.serial });
    }
    await shows('远程开锁成功');
    expect([next.ending, steps]).toEqual(['opened', []]);
  },
);

test('the keypad stays open when the visitor rings at a D1 lock again', async () => {
  const { visit, press, steps } = await answerAt('Studio');
  await press('开锁');
  const next = visits(app.world).ring(visit.serial, 'photo');
  AppEventBus.emit(EventType.EVENT_TYPE_ON_NOTICE_HANDLE, { type: 1, data: visit.serial });
  await new Promise((pass) => setTimeout(pass, 300));
  for (const digit of '246810') {
    await press(digit);
  }
  await waitUntil(() => next.ending === 'opened');
  expect(steps).toEqual([]);
});

test('a failed answer to an earlier ring at a D1 lock is ignored', async () => {
  const { visit, letIn, shows } = await answerAt('Studio');
  faults(app.world).set('OPT_REMOTE_UNLOCK_TASK', { delay: 500, code: 1, times: 1 });
  await letIn('246810');
  await waitUntil(() => !faults(app.world).get('OPT_REMOTE_UNLOCK_TASK'));
  visits(app.world).ring(visit.serial);
  AppEventBus.emit(EventType.EVENT_TYPE_ON_NOTICE_HANDLE, { type: 1, data: visit.serial });
  await shows('远程开锁成功');
  faults(app.world).set('CHECK_REMOTE_TASK_RESULT', { status: 500 });
  await new Promise((pass) => setTimeout(pass, 600));
  await shows('远程开锁成功');
});

test('who rings again is the one to answer', async () => {
  const { visit, news, leads } = await answerAt('Front door');
  const next = visits(app.world).ring(visit.serial, 'photo');
  await leads('replace', 'catEyePhotoUnlock', replacedBy(next));
  expect(news).toEqual([]);
});

test('a tapped notification leads from an open door to who has rung since', async () => {
  const { visit, letIn, shows, leads } = await answerAt('Garage');
  await letIn('135790');
  await shows('远程开锁成功');
  const next = visits(app.world).ring(visit.serial, 'photo');
  AppEventBus.emit(EventType.EVENT_TYPE_ON_NOTICE_HANDLE, { type: '0', data: visit.serial });
  await leads('replace', 'catEyePhotoUnlock', replacedBy(next));
});

test('who rings at another door has to wait for the visitor on the screen, and no longer', async () => {
  const { letIn, shows, leads, close } = await answerAt('Garage');
  const ring = { type: 1, data: 'ANOTHER' };
  const tap = () => AppEventBus.emit(EventType.EVENT_TYPE_ON_NOTICE_HANDLE, ring);
  tap();
  await shows(strings('cardHomePage.otherVisitorTip'));
  await letIn('135790');
  await shows('远程开锁成功');
  tap();
  await leads('goBack');
  // The home screen hears it again, and may lead there now.
  const heard = new Promise((hear) =>
    AppEventBus.addListener(EventType.EVENT_TYPE_ON_NOTICE_HANDLE, hear),
  );
  close();
  expect(await heard).toBe(ring);
});

const replacedBy = ({ tid }: Visit) => ({
  lockInfo: expect.anything(),
  visitor: expect.objectContaining({ tid }),
});

/** Behind other apps for a moment, in which this happens. */
async function meanwhile(happens: () => void = () => undefined) {
  const { phone } = app.world;
  phone.appState = 'background';
  await new Promise((pass) => setTimeout(pass, 300));
  happens();
  phone.appState = 'active';
}

test.each(['Studio', 'Front door', 'Garage'])(
  'back from the pocket, the user answers who waits at %s now, and not the last visitor',
  async (door) => {
    const { shows, leads, visit } = await answerAt(door);
    await shows('拒绝');
    let next = visit;
    await meanwhile(() => {
      expect(screen.queryByText('拒绝')).toBeNull();
      visit.close('timedOut');
      next = visits(app.world).ring(visit.serial, 'photo');
    });
    await leads('replace', 'catEyePhotoUnlock', replacedBy(next));
  },
);

test('a password that was looked up in another app lets the visitor in', async () => {
  const { visit, press } = await answerAt('Studio');
  await press('开锁');
  await meanwhile();
  for (const digit of '246810') {
    await press(digit);
  }
  await waitUntil(() => visit.ending === 'opened');
});

test('a visitor who still waits after a failed answer can be let in when the app comes back', async () => {
  const { letIn, shows, steps } = await answerAt('Front door');
  faults(app.world).set('OPT_REMOTE_UNLOCK_TASK_VKM', { status: 500 });
  faults(app.world).set('CHECK_REMOTE_TASK_RESULT', { status: 500 });
  await letIn('246810');
  await shows('远程开锁失败');
  await meanwhile(() => {
    faults(app.world).clear();
    const later = Date.now() + 15_000;
    jest.spyOn(Date, 'now').mockReturnValue(later);
  });
  await shows('拒绝');
  expect(steps).toEqual([]);
});

test('a lost answer keeps nobody outside', async () => {
  const { visit, shows, letIn } = await answerAt('Front door');
  await shows('拒绝');
  faults(app.world).set('CHECK_REMOTE_TASK_RESULT', { status: 500 });
  await letIn('246810');
  await waitUntil(() => visit.ending === 'opened');
});

test('who rings at a D1 lock after the phone was put away is not let in by itself', async () => {
  const { visit, letIn, leads } = await answerAt('Studio');
  await letIn('246810');
  const second = visits(app.world).ring(visit.serial);
  faults(app.world).set('CHECK_REMOTE_TASK_RESULT', { delay: 1000 });
  let third = second;
  await meanwhile(() => {
    second.close('left');
    third = visits(app.world).ring(visit.serial);
  });
  await leads('replace', 'catEyePhotoUnlock', replacedBy(third));
  expect(third.ending).toBeUndefined();
});

test('what has come of a visitor is not told as news of the next', async () => {
  const { visit, letIn, leads, close, lockInfo, news } = await answerAt('Studio');
  faults(app.world).set('CHECK_REMOTE_TASK_RESULT', { delay: 500 });
  await letIn('246810');
  await waitUntil(() => visit.ending === 'opened');
  let next = visit;
  await meanwhile(() => {
    next = visits(app.world).ring(visit.serial);
  });
  await leads('replace', 'catEyePhotoUnlock', replacedBy(next));
  const visitor = await unwrap(fetchVisitor(lockInfo));
  if (visitor) {
    openScreen(CatEyePhotoUnlockPage, { lockInfo, visitor });
  }
  close();
  await waitUntil(() => news.length > 0);
  expect(news).toEqual(['上一位访客：远程开锁成功']);
});

test('a tapped ring outlives the screen that could not find out who it is', async () => {
  const { visit, close } = await answerAt('Studio');
  faults(app.world).set('GET_REMOTE_UNLOCK_TASK', { status: 500 });
  const ring = { type: 1, data: visit.serial };
  AppEventBus.emit(EventType.EVENT_TYPE_ON_NOTICE_HANDLE, ring);
  const heard = new Promise((hear) =>
    AppEventBus.addListener(EventType.EVENT_TYPE_ON_NOTICE_HANDLE, hear),
  );
  close();
  expect(await heard).toBe(ring);
});
