import { notifications } from '@orsel/foundation/constants/notifications';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { setLanguage } from '@orsel/i18n/strings';
import { launchProperties } from '@platform/launchProperties';
import { JPushMessageModule } from '@platform/native/JPushMessageModule';
import { simulatedWorld } from '@simulator/testing';
import { JPushMessageManager } from './JPushMessageManager';
import { JPushService } from './JPushService';
import { parseNotice } from './parseNotice';

const simulated = simulatedWorld();
const service = JPushService.getInstance();
const refresh = { type: notifications.HOME_PUSH_TYPE_SHOW_REFRESH_LOCKS };
const signedInElsewhere = { type: notifications.HOME_PUSH_TYPE_SHOW_EXIT_LOGIN_POP };

let heard: unknown[];
const hear = (payload: unknown) => heard.push(payload);

beforeAll(() => {
  AppEventBus.addListener('onReceivePushMessage', hear);
  AppEventBus.addListener('onNoticeHandle', hear);
});

beforeEach(() => {
  setLanguage('en');
  service.init();
});

afterEach(() => service.release());

/** What the screens hear of a push. */
async function heardOf(event: string, text: string | null) {
  heard = [];
  const { phone } = simulated.world;
  phone.emit('JPushMessageModule', event, text);
  // Whatever came of it comes before the answer to this.
  await new JPushMessageManager().getRegistrationID();
  return heard;
}

const result = { result: 0, phoneNumber: '13800000002' };

test.each([
  [
    'a warning',
    { type: 7, title: '', data: 'Low battery' },
    [{ type: 1, headerTitle: 'Lock Notice', content: 'Low battery', confirmBtnTxt: 'OK' }],
  ],
  [
    'a warning without text',
    { type: 7, title: 'Lock', data: { text: 'Low battery' } },
    [{ type: 1, headerTitle: 'Lock', content: '', confirmBtnTxt: 'OK' }],
  ],
  ['a type as text', { type: '71' }, [signedInElsewhere]],
  ['a type of the future', { type: 4711, data: 5 }, [refresh]],
  ['a type of another kind', { type: { a: 1 } }, [refresh]],
  ['a type for nobody', { type: 113, data: '' }, []],
  ['a record', { type: 259, data: '{"status":1}' }, [{ type: 4, data: { status: 1 } }]],
  ['a record that is none', { type: 265, data: 'done' }, []],
  [
    'a new user name',
    { type: 277, data: '{"deviceId":"7"}' },
    [{ type: 'onUpdateLockUserName', deviceId: '7' }],
  ],
  ['a message about a lock', { type: 51, deviceId: '7' }, [{ ...refresh, deviceId: '7' }]],
  [
    'a new phone number',
    { type: 129, extData: JSON.stringify(result) },
    [{ type: 6, data: result }],
  ],
  ['a new phone number without its result', { type: 129 }, []],
])('%s reaches the screens in their terms', async (_, message, events) => {
  expect(await heardOf('OnJPushReceiveMessage', JSON.stringify(message))).toEqual(events);
});

test.each(['no JSON', 'null', '[]', '"text"', null])('%j harms nothing', async (text) => {
  expect(await heardOf('OnJPushReceiveMessage', text)).toEqual([]);
  expect(await heardOf('vosk-notification-click', text)).toEqual([]);
});

test('a tapped notification reaches a running app once, and one that it starts', async () => {
  const { phone } = simulated.world;
  const notice = JSON.stringify({ type: '10', data: '{"phoneModel":"S9"}', deviceId: 5 });
  const read = { type: '10', data: '{"phoneModel":"S9"}' };
  // As every home screen does.
  service.init();
  expect(await heardOf('vosk-notification-click', notice)).toEqual([read]);

  phone.facts = { ...phone.facts, launchProperties: { noticeData: notice } };
  await simulated.restartApp();
  expect(parseNotice(launchProperties().noticeData ?? '')).toEqual(read);
});

test('a phone whose push service refuses to give an id goes on without', async () => {
  jest
    .spyOn(JPushMessageModule, 'getRegistrationID')
    .mockRejectedValueOnce(new Error('no service'));
  expect(await new JPushMessageManager().getRegistrationID()).toBe('');
});
