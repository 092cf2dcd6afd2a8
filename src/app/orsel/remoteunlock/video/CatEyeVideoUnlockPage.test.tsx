/** @jest-environment ./src/app/orsel/testing/drawing.cjs */
import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { strings } from '@orsel/i18n/strings';
import { cardFor } from '@orsel/testing/cardFor';
import { openScreen } from '@orsel/testing/openScreen';
import { reported } from '@orsel/testing/reported';
import { robinAtHome } from '@orsel/testing/robinAtHome';
import { until } from '@orsel/testing/until';
import { faults } from '@simulator/cloud/Faults';
import { type Visit, visits } from '@simulator/cloud/Visits';
import { objects } from '@simulator/net/uploads';
import { simulatedWorld } from '@simulator/testing';
import { visitorAt } from '../visit/visitorAt';
import { CatEyeVideoUnlockPage } from './CatEyeVideoUnlockPage';

const app = simulatedWorld();
const happened = (title: string) =>
  app.world.events.all('world').filter((event) => event.title === title).length;

/** Somebody calls from Robin's door, and Robin sees them. */
async function callFromDoor() {
  const { world } = app;
  const { home, user } = robinAtHome(world);
  const lockInfo = await cardFor(user, home.deviceId);
  const visit = visits(world).ring(lockInfo.lockSn, 'video');
  const remoteTask = (await reported(visitorAt(lockInfo)))?.call;
  if (!remoteTask) {
    throw new Error('Nobody calls');
  }
  const news: string[] = [];
  AppEventBus.addListener(EventType.EVENT_TYPE_ON_REMOTE_UNLOCK_OTHER_OPT, ({ content }) =>
    news.push(content),
  );
  const opened = openScreen(CatEyeVideoUnlockPage, { lockInfo, remoteTask });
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

test('the user answers, mistypes the password, tries again, and the door opens', async () => {
  const { visit, press, shows, letIn } = await callFromDoor();
  expect(happened('The door hears the phone')).toBe(0);
  await press('接听');
  await shows('00:01');
  expect([happened('The door hears the phone'), visit.takenBy?.nickName]).toEqual([1, 'Robin']);
  await letIn('000000');
  await press(/^重试/);
  for (const digit of '246810') {
    await press(digit);
  }
  await shows(/^远程开锁成功/);
  expect(visit.ending).toBe('opened');
  // The record of the visit has its picture by now.
  expect([...objects(app.world).keys()]).toEqual([expect.stringMatching(/^visits.*door\.jpg$/)]);
});

test('who hangs up is unheard at once, and the visitor is refused', async () => {
  const { visit, press, shows } = await callFromDoor();
  await press('接听');
  await shows('麦克风已开');
  await press('挂断');
  await press('确定');
  await shows(/^已拒绝门锁/);
  await shows('麦克风已关');
  await until(() => visit.ending === 'refused');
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
      visit.takenBy = app.world.account('13800000002', { nickName: 'Leo' });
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
