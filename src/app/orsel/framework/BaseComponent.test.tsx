/** @jest-environment jsdom */

import { Text } from '@components/Text';
import { BaseException } from '@orsel/foundation/errors/BaseException';
import type { Outcome } from '@orsel/foundation/results/Outcome';
import { Config } from '@orsel/foundation/session/Config';
import type { UserInfo } from '@orsel/foundation/session/UserInfo';
import { strings } from '@orsel/i18n/strings';
import type { AppStateStatus } from '@platform/appState.types';
import { act, fireEvent, render, screen } from '@testing-library/react';
import { observable, runInAction } from 'mobx';
import { observer } from 'mobx-react';
import { BaseComponent } from './BaseComponent';
import { BasePageStore } from './BasePageStore';
import { ignoreWhilePending } from './ignoreWhilePending';
import { OverlayLayer } from './overlay/OverlayLayer';
import type { ScreenCoreProps } from './screen/ScreenCore';

const mockStateListeners = new Set<(state: AppStateStatus) => void>();
jest.mock('@platform/appState', () => ({
  addAppStateListener(listener: (state: AppStateStatus) => void) {
    mockStateListeners.add(listener);
    return () => mockStateListeners.delete(listener);
  },
}));

class DoorPageStore extends BasePageStore {
  readonly name = 'DoorPageStore';
  @observable accessor state = 'unknown';

  override componentWillMount() {
    super.componentWillMount();
    this.state = 'closed';
  }
}

let drawn: string[] = [];

@observer
class DoorPage extends BaseComponent<DoorPageStore, ScreenCoreProps> {
  constructor(props: ScreenCoreProps) {
    super(props, new DoorPageStore());
  }

  override render() {
    drawn.push(this.store.state);
    return <Text>{this.store.state}</Text>;
  }
}

function open() {
  drawn = [];
  const pages: DoorPage[] = [];
  const { unmount } = render(
    <>
      <DoorPage ref={(page) => void (page && pages.push(page))} />
      <OverlayLayer />
    </>,
  );
  const [page] = pages;
  if (!page) {
    throw new Error('The page was not mounted');
  }
  return { page, unmount };
}

/** Whether the screen took the key. */
function pressBackKey(page: DoorPage) {
  let taken = false;
  act(() => {
    taken = page.onSuperBackClicked();
  });
  return taken;
}

const pass = (milliseconds: number) => act(() => jest.advanceTimersByTime(milliseconds));
const isVisible = (element: Element): boolean =>
  getComputedStyle(element).display !== 'none' &&
  (element.parentElement === null || isVisible(element.parentElement));
const shown = (text: string) => screen.queryByText(text) !== null;

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('the store begins before the first render, and a pressed button may change it', () => {
  const { page, unmount } = open();
  expect(drawn).toEqual(['closed']);
  const confirmBtnOnPress = () => {
    page.store.state = page.overlays.warnView.isOpen ? 'covered' : 'open';
  };
  act(() => page.showWarnPopup({ content: 'Open?', confirmBtnTxt: 'Yes', confirmBtnOnPress }));
  fireEvent.click(screen.getByText('Yes'));
  expect(drawn).toEqual(['closed', 'open']);
  unmount();
});

test('the loading indicator waits a moment and stays for the last piece of work', async () => {
  const { page, unmount } = open();
  const done: (() => void)[] = [];
  const work = () => new Promise<void>((resolve) => done.push(resolve));
  const end = (piece: number) => act(async () => done[piece]?.());
  const message = 'wait';

  page.showLoadingWhile(work(), { message });
  pass(299);
  await end(0);
  pass(1000);
  expect(shown(message)).toBe(false);

  page.showLoadingWhile(work(), { message });
  page.showLoadingWhile(work(), { message });
  pass(300);
  await end(1);
  expect(shown(message)).toBe(true);
  await end(2);
  expect(shown(message)).toBe(false);
  unmount();
});

test('who waits for long may leave, and hears nothing more of it', async () => {
  const { page, unmount } = open();
  const { store } = page;
  const opened: string[] = [];
  const ask = (name: string) => {
    let answer = () => {};
    const question = new Promise<{ data: string }>((resolve) => {
      answer = () => resolve({ data: name });
    });
    const way = async () => {
      await page.showLoadingWhile(
        store.request(question, { onSuccess: (data) => opened.push(data) }),
      );
      opened.push(store.hasUserLeft ? 'left' : 'went on');
      if (store.hasUserLeft) {
        page.showLoadingWhile(new Promise(() => {}));
      }
    };
    act(() => void way());
    return () => act(async () => answer());
  };
  const waits = () => shown(strings('common.hubLoadingTitle'));

  const users = ask('users');
  pass(2900);
  expect([pressBackKey(page), waits(), shown(strings('common.cancelTxt'))]).toEqual([
    true,
    true,
    false,
  ]);
  pass(500);
  fireEvent.click(screen.getByText(strings('common.cancelTxt')));
  expect(waits()).toBe(false);
  // What they do next is another way.
  const themes = ask('themes');
  await users();
  pass(1);
  await themes();
  pass(1000);
  expect([waits(), opened]).toEqual([false, ['left', 'themes', 'went on']]);

  // Some screens are of no use without what they wait for.
  const onDismiss = jest.fn();
  page.showLoadingWhile(new Promise(() => {}), { onDismiss });
  pass(3500);
  expect([pressBackKey(page), onDismiss.mock.calls.length]).toEqual([true, 1]);
  unmount();
});

test('an order goes on without who has left the wait, tells its end, and holds no other press back', async () => {
  const { page, unmount } = open();
  const ends: ((outcome: Outcome<string>) => void)[] = [];
  const onSuccess = jest.fn();
  const save = ignoreWhilePending((name: string) => {
    const order = new Promise<Outcome<string>>((resolve) => ends.push(resolve));
    return page.store.submitChange(order, { messageIfUserLeft: `${name} saved`, onSuccess });
  });
  const stopWaiting = async () => {
    pass(3500);
    fireEvent.click(screen.getByText(strings('common.dontWaitTxt')));
    await act(() => jest.advanceTimersByTimeAsync(1));
  };
  const end = (order: number, outcome: Outcome<string>) =>
    act(async () => {
      ends[order]?.(outcome);
      await jest.advanceTimersByTimeAsync(1);
    });
  act(() => void save('Alpha'));
  act(() => void save('Alpha'));
  await stopWaiting();
  act(() => void save('Beta'));
  await stopWaiting();
  act(() => void save('Gamma'));
  expect(ends).toHaveLength(3);
  await end(0, { data: 'Alpha' });
  await end(1, { failure: new BaseException(1, 'No luck') });
  // Each can be read, and neither is taken for the end of the third.
  const failure = strings('done.earlier', { end: 'No luck' });
  expect([shown(`Alpha saved ${failure}`), onSuccess.mock.calls]).toEqual([true, []]);
  await end(2, { data: 'Gamma' });
  expect(onSuccess.mock.calls).toEqual([['Gamma']]);

  // The same once more is no new order, and whoever waits for it now reads its end only there.
  act(() => void save('Delta'));
  await stopWaiting();
  act(() => void save('Delta'));
  const delta = { data: 'Delta' };
  await end(3, delta);
  expect(shown('Delta saved')).toBe(true);
  await end(4, delta);
  expect(shown('Delta saved')).toBe(false);

  act(() => void save('Epsilon'));
  await stopWaiting();
  Config.getInstance().setUserInfo({ userId: 2 } as UserInfo);
  await end(5, { data: 'Epsilon' });
  expect(shown('Epsilon saved')).toBe(false);
  unmount();
});

test('a toast that comes while the app is behind others waits for the user, also without its screen', () => {
  const { page, unmount } = open();
  const goTo = (state: AppStateStatus) =>
    act(() => {
      for (const hear of mockStateListeners) {
        hear(state);
      }
    });
  goTo('background');
  act(() =>
    runInAction(() => {
      page.showHUDMessage('The door is open');
      page.store.isFocused = false;
    }),
  );
  pass(60_000);
  expect(shown('The door is open')).toBe(false);
  goTo('active');
  pass(1900);
  expect(shown('The door is open')).toBe(true);
  unmount();
});

test('a toast waits behind the loading indicator, and is gone once a dialog says more', async () => {
  const { page, unmount } = open();
  const fail = async (tell: () => void, time = 300) => {
    let end = () => {};
    page.showLoadingWhile(new Promise<void>((resolve) => (end = resolve)));
    pass(time);
    act(tell);
    const isHeldBack = !shown('No luck');
    await act(async () => end());
    return [isHeldBack, shown('No luck')];
  };
  expect(await fail(() => page.showHUDMessage('No luck'))).toEqual([true, true]);
  expect(
    await fail(() => {
      page.showHUDMessage('No luck');
      page.showWarnPopup({ content: 'Try it nearer to the door' });
    }),
  ).toEqual([true, false]);

  // What the indicator has said for seconds is not said again.
  const noNetwork = strings('errorMessage.networkError');
  runInAction(() => {
    page.store.isNetwork = false;
  });
  await fail(() => page.showHUDMessage(noNetwork), 3500);
  expect(shown(noNetwork)).toBe(false);
  unmount();
});

test('a covered screen shows and takes nothing, and is as it was when the user comes back', () => {
  const { page, unmount } = open();
  const cover = (isInFront: boolean) =>
    act(() =>
      runInAction(() => {
        page.store.isFocused = isInFront;
      }),
    );
  const field = () => screen.getByRole<HTMLInputElement>('textbox', { hidden: true });
  act(() => page.showWarnPopup({ content: 'Name?', contentView: () => <input /> }));
  fireEvent.change(field(), { target: { value: 'Villa' } });
  cover(false);
  expect([isVisible(field()), pressBackKey(page)]).toEqual([false, false]);
  act(() => page.showAlert({ content: 'Somebody rings' }));
  expect(isVisible(screen.getByText('Somebody rings'))).toBe(true);
  expect(pressBackKey(page)).toBe(true);
  cover(true);
  expect([isVisible(field()), field().value]).toEqual([true, 'Villa']);
  unmount();
});

test('one pop-up takes the place of another, and the back key closes it only where it may', () => {
  const { page, unmount } = open();
  act(() => page.showWarnPopup({ content: 'one' }));
  act(() => page.showWarnPopup({ content: 'two', cancelable: false }));
  expect([shown('one'), shown('two')]).toEqual([false, true]);
  expect(pressBackKey(page)).toBe(true);
  expect(shown('two')).toBe(true);
  act(() => page.showWarnPopup({ content: 'three' }));
  expect(pressBackKey(page)).toBe(true);
  expect(shown('three')).toBe(false);
  expect(pressBackKey(page)).toBe(false);
  unmount();
});

test('the privacy dialog outlives its screen, keeps the back key from the next, wants a tick', () => {
  const first = open();
  const confirmBtnOnPress = jest.fn();
  act(() => {
    first.page.showWarnPopup({ content: 'goes with its screen' });
    first.page.showPrivacyPolicyDialog({ canBtnOnPress: jest.fn(), confirmBtnOnPress });
  });
  first.unmount();

  const next = open();
  expect(shown('goes with its screen')).toBe(false);
  expect(pressBackKey(next.page)).toBe(true);
  const agree = screen.getByText(strings('common.agreeTxt'));
  fireEvent.click(agree);
  expect(confirmBtnOnPress).not.toHaveBeenCalled();
  expect(shown(strings('splashPage.notAgreeTipText'))).toBe(true);
  fireEvent.click(screen.getByRole('checkbox'));
  fireEvent.click(agree);
  expect(confirmBtnOnPress).toHaveBeenCalledTimes(1);
  expect(pressBackKey(next.page)).toBe(false);
  next.unmount();
});
