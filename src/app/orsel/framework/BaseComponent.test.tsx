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

/**
 * Holds the listeners that `setAppState` calls later. Jest moves `jest.mock` above the imports, so
 * the factory may use this set only inside the function, and the name has to start with "mock".
 */
const mockStateListeners = new Set<(state: AppStateStatus) => void>();
jest.mock('@platform/appState', () => ({
  addAppStateListener(listener: (state: AppStateStatus) => void) {
    mockStateListeners.add(listener);
    return () => mockStateListeners.delete(listener);
  },
}));

/**
 * Changes its state while mounting, so the rendered states tell whether that happened before the
 * first render.
 */
class DoorPageStore extends BasePageStore {
  readonly name = 'DoorPageStore';
  @observable accessor state = 'unknown';

  override componentWillMount() {
    super.componentWillMount();
    this.state = 'closed';
  }
}

/**
 * Each render of a `DoorPage` adds the state it has read. `open` starts a new list.
 */
let renderedStates: string[] = [];

/**
 * As an observer, the page renders again when `state` changes.
 */
@observer
class DoorPage extends BaseComponent<DoorPageStore, ScreenCoreProps> {
  constructor(props: ScreenCoreProps) {
    super(props, new DoorPageStore());
  }

  override render() {
    renderedStates.push(this.store.state);
    return <Text>{this.store.state}</Text>;
  }
}

/**
 * Returns the page instance, because the tests call its methods directly. React calls the ref with
 * null on unmounting, so the ref collects only real instances.
 */
function open() {
  renderedStates = [];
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

/** Returns true if the screen handled the key. */
function pressBackKey(page: DoorPage) {
  let isHandled = false;
  // `act` doesn't hand over the callback's result directly, hence the variable.
  act(() => {
    isHandled = page.onSuperBackClicked();
  });
  return isHandled;
}

/**
 * `act` applies the React updates that the timers cause, so the next line sees the new screen.
 */
const advance = (milliseconds: number) => act(() => jest.advanceTimersByTime(milliseconds));
/**
 * `display` isn't inherited, so an element in a hidden container has to be recognized by its
 * ancestors.
 */
const isVisible = (element: Element): boolean =>
  getComputedStyle(element).display !== 'none' &&
  (element.parentElement === null || isVisible(element.parentElement));
/**
 * Only tells whether the text is in the document. Text hidden with `display: none` counts too; use
 * `isVisible` to tell the difference.
 */
const isShown = (text: string) => screen.queryByText(text) !== null;

// With fake timers, delays pass only when a test advances the clock.
beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('mounts the store before the first render, and runs popup handlers as MobX actions', () => {
  const { page, unmount } = open();
  // If the store were mounted later, the list would start with 'unknown'.
  expect(renderedStates).toEqual(['closed']);
  const confirmBtnOnPress = () => {
    // The popup is already closed when its handler runs.
    page.store.state = page.overlays.warnView.isOpen ? 'covered' : 'open';
  };
  act(() => page.showWarnPopup({ content: 'Open?', confirmBtnTxt: 'Yes', confirmBtnOnPress }));
  fireEvent.click(screen.getByText('Yes'));
  expect(renderedStates).toEqual(['closed', 'open']);
  unmount();
});

test('shows the loading indicator after a delay and hides it when all tasks have finished', async () => {
  const { page, unmount } = open();
  // `end` takes the index of a task in the order of the `work` calls, counted from zero across the
  // whole test.
  const finishers: (() => void)[] = [];
  const work = () => new Promise<void>((resolve) => finishers.push(resolve));
  const end = (task: number) => act(async () => finishers[task]?.());
  const message = 'wait';

  page.showLoadingWhile(work(), { message });
  // The delay is 300 ms. This task ends one millisecond earlier, so the indicator must not appear
  // afterwards either.
  advance(299);
  await end(0);
  advance(1000);
  expect(isShown(message)).toBe(false);

  page.showLoadingWhile(work(), { message });
  page.showLoadingWhile(work(), { message });
  advance(300);
  // Two tasks share the indicator, so the end of the first must not hide it.
  await end(1);
  expect(isShown(message)).toBe(true);
  await end(2);
  expect(isShown(message)).toBe(false);
  unmount();
});

test('lets the user cancel a long wait, and then ignores the result of the request', async () => {
  const { page, unmount } = open();
  const { store } = page;
  const steps: string[] = [];
  // Starts a request the way a screen does, and returns a function that delivers its answer.
  // `steps` records the data passed to `onSuccess` and what the code after the `await` finds.
  const startRequest = (name: string) => {
    let answer = () => {};
    const response = new Promise<{ data: string }>((resolve) => {
      answer = () => resolve({ data: name });
    });
    const run = async () => {
      await page.showLoadingWhile(
        store.request(response, { onSuccess: (data) => steps.push(data) }),
      );
      // The `await` also ends for a cancelled request, so the code after it has to ask
      // `hasUserLeft` before it goes on.
      steps.push(store.hasUserLeft ? 'left' : 'went on');
      if (store.hasUserLeft) {
        // Shows nothing, because the user has cancelled.
        page.showLoadingWhile(new Promise(() => {}));
      }
    };
    act(() => void run());
    return () => act(async () => answer());
  };
  const isLoading = () => isShown(strings('common.hubLoadingTitle'));

  const answerUsers = startRequest('users');
  // The user can cancel three seconds after the loading indicator has appeared.
  advance(2900);
  // The back key counts as handled although nothing can be cancelled yet. Otherwise it would go on
  // to close the screen during the request.
  expect([pressBackKey(page), isLoading(), isShown(strings('common.cancelTxt'))]).toEqual([
    true,
    true,
    false,
  ]);
  // This makes 3400 ms. The button appears after 300 + 3000 ms.
  advance(500);
  fireEvent.click(screen.getByText(strings('common.cancelTxt')));
  expect(isLoading()).toBe(false);
  // The cancelled request doesn't affect later ones.
  const answerThemes = startRequest('themes');
  // The late answer arrives while the second request is still running.
  await answerUsers();
  advance(1);
  await answerThemes();
  advance(1000);
  // The first request leaves only 'left', because its data must not reach `onSuccess`. The second
  // one goes through completely. The endless promise in `run` shows no indicator even after its
  // delay.
  expect([isLoading(), steps]).toEqual([false, ['left', 'themes', 'went on']]);

  // A screen can define what happens on cancel.
  const onDismiss = jest.fn();
  page.showLoadingWhile(new Promise(() => {}), { onDismiss });
  advance(3500);
  expect([pressBackKey(page), onDismiss.mock.calls.length]).toEqual([true, 1]);
  unmount();
});

test('completes a change after the user stops waiting, shows the result in a toast, and accepts new presses', async () => {
  const { page, unmount } = open();
  const resolvers: ((outcome: Outcome<string>) => void)[] = [];
  const onSuccess = jest.fn();
  // A press is ignored while the promise of an earlier one is pending. The promise of
  // `submitChange` therefore has to end when the user stops waiting, even though the change itself
  // goes on.
  const save = ignoreWhilePending((name: string) => {
    const change = new Promise<Outcome<string>>((resolve) => resolvers.push(resolve));
    return page.store.submitChange(change, { messageIfUserLeft: `${name} saved`, onSuccess });
  });
  const stopWaiting = async () => {
    advance(3500);
    fireEvent.click(screen.getByText(strings('common.dontWaitTxt')));
    // The async variant also lets promise callbacks run, which end the pending state of `save`.
    await act(() => jest.advanceTimersByTimeAsync(1));
  };
  const end = (change: number, outcome: Outcome<string>) =>
    act(async () => {
      resolvers[change]?.(outcome);
      await jest.advanceTimersByTimeAsync(1);
    });
  act(() => void save('Alpha'));
  // This press is ignored, so Alpha, Beta and Gamma make the three resolvers expected below.
  act(() => void save('Alpha'));
  await stopWaiting();
  act(() => void save('Beta'));
  await stopWaiting();
  act(() => void save('Gamma'));
  expect(resolvers).toHaveLength(3);
  await end(0, { data: 'Alpha' });
  await end(1, { failure: new BaseException(1, 'No luck') });
  // The toast contains both results. It says that the failure is about an earlier request, because the user
  // is now waiting for the third change.
  const failure = strings('done.earlier', { end: 'No luck' });
  expect([isShown(`Alpha saved ${failure}`), onSuccess.mock.calls]).toEqual([true, []]);
  // The user is still waiting for Gamma, so its result reaches `onSuccess`, unlike that of Alpha.
  await end(2, { data: 'Gamma' });
  expect(onSuccess.mock.calls).toEqual([['Gamma']]);

  // If the user sends the same change again, both requests get the same outcome (see `queued`). The toast
  // about the first request disappears when the screen handles the second one.
  act(() => void save('Delta'));
  await stopWaiting();
  act(() => void save('Delta'));
  const delta = { data: 'Delta' };
  await end(3, delta);
  expect(isShown('Delta saved')).toBe(true);
  await end(4, delta);
  expect(isShown('Delta saved')).toBe(false);

  act(() => void save('Epsilon'));
  await stopWaiting();
  // Another user has signed in.
  Config.getInstance().setUserInfo({ userId: 2 } as UserInfo);
  // The change belongs to the previous user, so the next one must not see its result.
  await end(5, { data: 'Epsilon' });
  expect(isShown('Epsilon saved')).toBe(false);
  unmount();
});

test('delays toasts until the app is active again, and then shows them on whichever screen is open', () => {
  const { page, unmount } = open();
  const setAppState = (state: AppStateStatus) =>
    act(() => {
      for (const listener of mockStateListeners) {
        listener(state);
      }
    });
  setAppState('background');
  // MobX runs reactions when the outermost action ends, so they see the message and the lost focus
  // together.
  act(() =>
    runInAction(() => {
      page.showHUDMessage('The door is open');
      page.store.isFocused = false;
    }),
  );
  advance(60_000);
  expect(isShown('The door is open')).toBe(false);
  setAppState('active');
  // After a minute in the background the toast is still there 1900 ms later, so its time starts
  // when the app becomes active, not when the message is set.
  advance(1900);
  expect(isShown('The door is open')).toBe(true);
  unmount();
});

test('shows a toast after the loading indicator closes, and hides the toast when a dialog opens', async () => {
  const { page, unmount } = open();
  // Calls `showMessage` while a task is running. Returns whether the toast was held back during
  // the task, and whether it is visible after the end.
  const showWhileLoading = async (showMessage: () => void, time = 300) => {
    let end = () => {};
    page.showLoadingWhile(new Promise<void>((resolve) => (end = resolve)));
    advance(time);
    act(showMessage);
    const isDelayed = !isShown('No luck');
    await act(async () => end());
    return [isDelayed, isShown('No luck')];
  };
  expect(await showWhileLoading(() => page.showHUDMessage('No luck'))).toEqual([true, true]);
  // The dialog opens while the toast is still held back. The end of the task must not bring the
  // toast up after that.
  expect(
    await showWhileLoading(() => {
      page.showHUDMessage('No luck');
      page.showWarnPopup({ content: 'Try it nearer to the door' });
    }),
  ).toEqual([true, false]);

  // Without a network, the loading indicator itself shows this text. After 3.5 seconds the user has had time
  // to read it, so no toast repeats it.
  const noNetwork = strings('errorMessage.networkError');
  runInAction(() => {
    page.store.isNetwork = false;
  });
  // The returned pair is about the text 'No luck' and says nothing here, so the next line looks
  // for the message itself.
  await showWhileLoading(() => page.showHUDMessage(noNetwork), 3500);
  expect(isShown(noNetwork)).toBe(false);
  unmount();
});

test('hides the popups of a covered screen and restores them when the user returns', () => {
  const { page, unmount } = open();
  const setFocused = (isFocused: boolean) =>
    act(() =>
      runInAction(() => {
        page.store.isFocused = isFocused;
      }),
    );
  // `getByRole` skips elements that aren't displayed, unless `hidden` is set.
  const field = () => screen.getByRole<HTMLInputElement>('textbox', { hidden: true });
  act(() => page.showWarnPopup({ content: 'Name?', contentView: () => <input /> }));
  // The typed value exists only in the DOM element. Finding it again at the end proves that the
  // popup was hidden, not removed and created anew.
  fireEvent.change(field(), { target: { value: 'Villa' } });
  setFocused(false);
  // A covered screen has to leave the back key to others, even with a popup of its own open.
  expect([isVisible(field()), pressBackKey(page)]).toEqual([false, false]);
  // Unlike the popup, an alert is visible although its screen is covered, and it then handles the
  // back key.
  act(() => page.showAlert({ content: 'Somebody rings' }));
  expect(isVisible(screen.getByText('Somebody rings'))).toBe(true);
  expect(pressBackKey(page)).toBe(true);
  setFocused(true);
  expect([isVisible(field()), field().value]).toEqual([true, 'Villa']);
  unmount();
});

test('replaces an open popup with a new one, and closes only cancelable popups on the back key', () => {
  const { page, unmount } = open();
  act(() => page.showWarnPopup({ content: 'one' }));
  act(() => page.showWarnPopup({ content: 'two', cancelable: false }));
  expect([isShown('one'), isShown('two')]).toEqual([false, true]);
  // The key is handled without closing the popup, so it can't close the screen behind it either.
  expect(pressBackKey(page)).toBe(true);
  expect(isShown('two')).toBe(true);
  // A new popup also replaces one that the user can't cancel.
  act(() => page.showWarnPopup({ content: 'three' }));
  expect(pressBackKey(page)).toBe(true);
  expect(isShown('three')).toBe(false);
  // With no popup left, the key is reported as not handled.
  expect(pressBackKey(page)).toBe(false);
  unmount();
});

test('keeps the privacy dialog open after its screen closes, and requires the checkbox', () => {
  const first = open();
  const confirmBtnOnPress = jest.fn();
  act(() => {
    first.page.showWarnPopup({ content: 'goes with its screen' });
    first.page.showPrivacyPolicyDialog({ canBtnOnPress: jest.fn(), confirmBtnOnPress });
  });
  first.unmount();

  const next = open();
  expect(isShown('goes with its screen')).toBe(false);
  // The dialog comes from the closed page, yet it handles the back key on the new one and stays
  // open.
  expect(pressBackKey(next.page)).toBe(true);
  const agree = screen.getByText(strings('common.agreeTxt'));
  fireEvent.click(agree);
  // Without the checkbox, the button only shows a hint, and the dialog stays open for another try.
  expect(confirmBtnOnPress).not.toHaveBeenCalled();
  expect(isShown(strings('splashPage.notAgreeTipText'))).toBe(true);
  fireEvent.click(screen.getByRole('checkbox'));
  fireEvent.click(agree);
  // The handler was passed by the first page and still runs after that page is gone.
  expect(confirmBtnOnPress).toHaveBeenCalledTimes(1);
  // That the key is no longer handled shows that the dialog has closed.
  expect(pressBackKey(next.page)).toBe(false);
  next.unmount();
});
