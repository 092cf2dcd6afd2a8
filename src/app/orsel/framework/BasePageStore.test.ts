import { DomainType } from '@orsel/foundation/constants/DomainType';
import { BaseException } from '@orsel/foundation/errors/BaseException';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { RootStore } from '@orsel/foundation/RootStore';
import type { Outcome } from '@orsel/foundation/results/Outcome';
import { Config } from '@orsel/foundation/session/Config';
import { openStore } from '@orsel/testing/openStore';
import type { Connectivity } from '@platform/connectivity.types';
import { observable } from 'mobx';
import { BasePageStore } from './BasePageStore';

let mockNotify: (state: Connectivity) => void = () => undefined;
jest.mock('@platform/connectivity', () => ({
  fetchConnectivity: async () => ({ isConnected: true }),
  addConnectivityListener(handler: typeof mockNotify) {
    mockNotify = handler;
    return () => undefined;
  },
}));

class DoorPageStore extends BasePageStore {
  readonly name = 'DoorPageStore';
  @observable accessor received: string[] = [];
  @observable accessor ticks = 0;

  override componentWillMount() {
    super.componentWillMount();
    this.runEvery(1000, () => {
      this.ticks += 1;
    });
    this.addListener('onchangeDeviceName', (name) => this.received.push(name));
  }
}

const { GET_UNLOCK_RECORD } = DomainType;

function failed(type: number, code: number, message = ''): Outcome<never> {
  const failure = new BaseException(code, message);
  failure.setRequestType(type);
  return { failure };
}

function open(screenMethods?: object) {
  const store = new DoorPageStore();
  return { store, ...openStore(store, screenMethods) };
}

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('receives responses, events and timers until the screen unmounts', async () => {
  const { store, unmount, toast } = open();
  expect(RootStore.doorPageStore).toBe(store);
  const startRequest = (outcome: Outcome<string>) =>
    store.request(Promise.resolve(outcome), {
      onSuccess: (data) => store.received.push(data),
      onFailure: ({ code }) => store.received.push(`failure ${code}`),
    });
  await startRequest({ data: 'Ada' });
  await startRequest(failed(GET_UNLOCK_RECORD, 500));
  AppEventBus.emit('onchangeDeviceName', 'Ben');
  jest.advanceTimersByTime(2000);
  const expected = { received: ['Ada', 'failure 500', 'Ben'], ticks: 2 };
  expect(store).toMatchObject(expected);

  unmount();
  await startRequest({ data: 'late' });
  await startRequest(failed(GET_UNLOCK_RECORD, 404, 'late'));
  AppEventBus.emit('onchangeDeviceName', 'Cy');
  jest.advanceTimersByTime(5000);
  expect(store).toMatchObject(expected);
  expect(toast()).toBeUndefined();
  expect(RootStore.doorPageStore).toBeUndefined();
});

test('notices that the phone goes offline while the screen opens', async () => {
  const { store, unmount } = open();
  // The answer to the first query is still on its way.
  mockNotify({ isConnected: false });
  await jest.advanceTimersByTimeAsync(0);
  expect(store.isNetwork).toBe(false);
  unmount();
});

describe('every screen', () => {
  test('shows the message of a failure, unless the screen shows it itself', async () => {
    const { store, toast, unmount } = open();
    await store.request(
      // Screens show the failures of this operation themselves.
      Promise.resolve(failed(DomainType.LOCAL_MANAGER_SEND_BIND_J2_SMS, 500, 'silent')),
    );
    expect(toast()).toBeUndefined();
    await store.request(Promise.resolve(failed(GET_UNLOCK_RECORD, 500, 'No luck')));
    expect(toast()).toBe('No luck');
    jest.runOnlyPendingTimers();
    unmount();
  });

  // `resetData` describes the sign-in on the other phone.
  test.each([
    ['without a tapped notification', {}, ['login']],
    [
      'after a tap on a notification about a sign-in on another phone',
      { type: '10', data: '{"phoneModel":"Pear 9"}' },
      ['login', { resetData: { phoneModel: 'Pear 9' } }],
    ],
    [
      'after a tap on a notification with invalid data',
      { type: 10, data: '{ph' },
      ['login', { resetData: null }],
    ],
    [
      'after a tap on any other notification',
      { type: 3, data: '{"a":1}' },
      ['login', { resetData: null }],
    ],
  ])('opens the login screen when the session has expired (%s)', async (_, notice, destination) => {
    const { store, navigationCalls, toast, unmount } = open();
    Config.getInstance().setNoticeData(notice);
    await store.request(
      Promise.resolve(failed(GET_UNLOCK_RECORD, BaseException.ERROR_HTTP_AUTH_EXPIRE, 'x')),
    );
    expect(navigationCalls).toEqual([['reset', destination]]);
    expect(toast()).toBeUndefined();
    unmount();
  });
});
