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

let emitted: unknown[];
const onEvent = (payload: unknown) => emitted.push(payload);

beforeAll(() => {
  AppEventBus.addListener('onReceivePushMessage', onEvent);
  AppEventBus.addListener('onNoticeHandle', onEvent);
});

beforeEach(() => {
  setLanguage('en');
  service.init();
});

afterEach(() => service.release());

/** Simulates a push and returns the events that the app emits. */
async function emitPush(event: string, text: string | null) {
  emitted = [];
  const { phone } = simulated.world;
  phone.emit('JPushMessageModule', event, text);
  // The phone sends everything in order. So when this call returns, all events have been emitted.
  await new JPushMessageManager().getRegistrationID();
  return emitted;
}

const phoneAdded = { result: 0, phoneNumber: '13800000002' };

test.each([
  // Title, push message and emitted events. `type` is a JPushType in the message, and usually a HOME_PUSH_TYPE
  // in the event.
  [
    'a warning',
    { type: 7, title: '', data: 'Low battery' },
    [{ type: 1, headerTitle: 'Lock Notice', content: 'Low battery', confirmBtnTxt: 'OK' }],
  ],
  [
    'a warning whose data is not a string',
    { type: 7, title: 'Lock', data: { text: 'Low battery' } },
    [{ type: 1, headerTitle: 'Lock', content: '', confirmBtnTxt: 'OK' }],
  ],
  ['a type that is a string', { type: '71' }, [signedInElsewhere]],
  ['an unknown type', { type: 4711, data: 5 }, [refresh]],
  ['an invalid type', { type: { a: 1 } }, [refresh]],
  ['a type without an event', { type: 113, data: '' }, []],
  ['JSON data', { type: 259, data: '{"status":1}' }, [{ type: 4, data: { status: 1 } }]],
  ['invalid JSON data', { type: 265, data: 'done' }, []],
  [
    'a renamed user',
    { type: 277, data: '{"deviceId":"7"}' },
    [{ type: 'onUpdateLockUserName', deviceId: '7' }],
  ],
  ['a message about a lock', { type: 51, deviceId: '7' }, [{ ...refresh, deviceId: '7' }]],
  [
    'a new phone number',
    { type: 129, extData: JSON.stringify(phoneAdded) },
    [{ type: 6, data: phoneAdded }],
  ],
  ['a new phone number without a result', { type: 129 }, []],
])('handles %s', async (_, message, events) => {
  expect(await emitPush('OnJPushReceiveMessage', JSON.stringify(message))).toEqual(events);
});

test.each(['no JSON', 'null', '[]', '"text"', null])('ignores %j', async (text) => {
  expect(await emitPush('OnJPushReceiveMessage', text)).toEqual([]);
  expect(await emitPush('vosk-notification-click', text)).toEqual([]);
});

test('receives a notification that is tapped while the app runs, and one that starts the app', async () => {
  const { phone } = simulated.world;
  const notice = JSON.stringify({ type: '10', data: '{"phoneModel":"S9"}', deviceId: 5 });
  // The device ID is dropped, because it isn't a string.
  const parsedNotice = { type: '10', data: '{"phoneModel":"S9"}' };
  // Every home screen calls this. It must not add a second listener.
  service.init();
  expect(await emitPush('vosk-notification-click', notice)).toEqual([parsedNotice]);

  phone.properties = { ...phone.properties, launchProperties: { noticeData: notice } };
  await simulated.restartApp();
  expect(parseNotice(launchProperties().noticeData ?? '')).toEqual(parsedNotice);
});

test('returns an empty registration ID if the push service fails', async () => {
  jest
    .spyOn(JPushMessageModule, 'getRegistrationID')
    .mockRejectedValueOnce(new Error('no service'));
  expect(await new JPushMessageManager().getRegistrationID()).toBe('');
});
