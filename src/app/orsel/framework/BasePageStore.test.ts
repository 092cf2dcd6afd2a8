import { DomainType } from '@orsel/foundation/constants/DomainType';
import { BaseException } from '@orsel/foundation/errors/BaseException';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { RootStore } from '@orsel/foundation/RootStore';
import { BaseResponse } from '@orsel/foundation/results/BaseResponse';
import { Config } from '@orsel/foundation/session/Config';
import { strings } from '@orsel/i18n/strings';
import { openStore } from '@orsel/testing/openStore';
import { observable } from 'mobx';
import { BasePageStore } from './BasePageStore';

class DoorPageStore extends BasePageStore {
  readonly name = 'DoorPageStore';
  @observable accessor records: string[] = [];
  @observable accessor ticks = 0;
  @observable accessor failure: unknown;

  protected override results = {
    [DomainType.GET_UNLOCK_RECORD]: (records: string[]) => {
      this.records = records;
    },
  };
  protected override failures = {
    [DomainType.GET_UNLOCK_RECORD]: ({ code }: BaseException) => {
      this.failure = code;
    },
  };

  override componentWillMount() {
    super.componentWillMount();
    this.every(1000, () => {
      this.ticks += 1;
    });
    this.addListener('ring', () => this.records.push('an old handler'));
    this.addListener('ring', (who: string) => this.records.push(who));
  }
}

function failure(type: number, code: number, message = '') {
  const exception = new BaseException(code, message);
  exception.setRequestType(type);
  return exception;
}

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('a store hears answers, events and timers until its screen goes', () => {
  const store = new DoorPageStore();
  const { close, popup, toast } = openStore(store);
  expect(RootStore.doorPageStore).toBe(store);

  const records = new BaseResponse(DomainType.GET_UNLOCK_RECORD, ['Ada']);
  AppEventBus.emit('DoorPageStoreFinish', records);
  AppEventBus.emit('ring', 'Ben');
  store.onError(failure(DomainType.GET_UNLOCK_RECORD, 500));
  jest.advanceTimersByTime(2000);
  const heard = { records: ['Ada', 'Ben'], failure: 500, ticks: 2 };
  expect(store).toMatchObject(heard);

  close();
  store.onFinish(records);
  store.onError(failure(DomainType.GET_UNLOCK_RECORD, 404, 'late'));
  store.showNotOpenKeepAlivePopup();
  AppEventBus.emit('ring', 'Cy');
  jest.advanceTimersByTime(5000);
  expect(store).toMatchObject(heard);
  expect([toast(), popup()]).toEqual([undefined, undefined]);
  expect(RootStore.doorPageStore).toBeUndefined();
});

test('versions are compared by number, not by text', () => {
  const store = new DoorPageStore();
  expect(store.compareVersionV2('1.2', '1.2.0')).toBe(0);
  expect(store.compareVersionV2('1.10', '1.9')).toBe(1);
  expect(store.compareVersionV2('2', '10')).toBe(-1);
});

describe('on every screen', () => {
  test('an answer ends the loading indicator, but not one that reports a step', () => {
    const store = new DoorPageStore();
    const { screen, close } = openStore(store);
    screen.showHUDLoading({ delay: 0 });
    store.onFinish(new BaseResponse(DomainType.SEND_MESSAGE_TO_LOCK, true));
    expect(screen.overlays.loadingView.isOpen).toBe(true);
    store.onFinish(new BaseResponse(DomainType.GET_UNLOCK_RECORD, []));
    expect(screen.overlays.loadingView.isOpen).toBe(false);
    close();
  });

  test('a failure shows its message, unless its own screen tells it', () => {
    const store = new DoorPageStore();
    const { toast, close } = openStore(store);
    store.onError(failure(DomainType.LOCAL_MANAGER_SEND_BIND_J2_SMS, 500, 'silent'));
    expect(toast()).toBeUndefined();
    store.onError(failure(DomainType.GET_UNLOCK_RECORD, 500, 'No luck'));
    expect(toast()).toBe('No luck');
    jest.runOnlyPendingTimers();
    close();
  });

  test('that the app is up to date hears only who asked, for two seconds', () => {
    const store = new DoorPageStore();
    const { popup, close } = openStore(store);
    const answer = (autoCheck: boolean) =>
      store.onFinish(
        new BaseResponse(DomainType.LOCAL_MANAGER_CHECK_APP_UPGRADE, {
          upgradeInfo: null,
          autoCheck,
        }),
      );
    answer(true);
    expect(popup()).toBeUndefined();
    answer(false);
    expect(popup()?.content).toBe(strings('common.appIsNewVersionPopContent'));
    jest.advanceTimersByTime(2000);
    expect(popup()).toBeUndefined();

    answer(false);
    store.showNotOpenKeepAlivePopup();
    jest.advanceTimersByTime(2000);
    expect(popup()?.content).toBe(store.getNotKeepAlivePopContent());
    close();
  });

  test.each([
    ['without a tapped notification', {}, ['login']],
    [
      'after a sign-in elsewhere',
      { type: '10', data: '{"phoneModel":"Pear 9"}' },
      ['login', { resetData: { phoneModel: 'Pear 9' } }],
    ],
    ['after one that cannot be read', { type: 10, data: '{ph' }, ['login', { resetData: null }]],
    ['after another notification', { type: 3, data: '{"a":1}' }, ['login', { resetData: null }]],
  ])('a refused session leads to the login %s', (_, notice, destination) => {
    const store = new DoorPageStore();
    const { steps, toast, close } = openStore(store);
    Config.getInstance().setNoticeData(notice);
    store.onError(failure(DomainType.GET_UNLOCK_RECORD, BaseException.ERROR_HTTP_AUTH_EXPIRE, 'x'));
    expect(steps).toEqual([['reset', destination]]);
    expect(toast()).toBeUndefined();
    close();
  });

  test('without the key service the app can only be closed', () => {
    const store = new DoorPageStore();
    const { screen, popup, press, close } = openStore(store, { exitApp: jest.fn() });
    const type = DomainType.ACCOUNT_CHECK_KEY_LABEL_STATUS_ACCOUNT;
    store.onError(failure(type, 500));
    expect(popup()).toBeUndefined();
    store.onError(failure(type, BaseException.QEV_ERROR));
    expect(screen.onSuperBackClicked()).toBe(true);
    press(strings('common.confirmTxt'));
    expect(screen.exitApp).toHaveBeenCalled();
    expect(popup()).toBeUndefined();
    close();
  });
});
