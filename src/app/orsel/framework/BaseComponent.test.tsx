/** @jest-environment jsdom */
import { Text } from '@components/Text';
import { strings } from '@orsel/i18n/strings';
import { act, fireEvent, render, screen } from '@testing-library/react';
import { observable } from 'mobx';
import { observer } from 'mobx-react';

import { BaseComponent } from './BaseComponent';
import { BasePageStore } from './BasePageStore';
import { OverlayLayer } from './overlay/OverlayLayer';
import type { ScreenCoreProps } from './screen/ScreenCore';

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

  page.whileLoading(work(), { message });
  pass(299);
  await end(0);
  pass(1000);
  expect(shown(message)).toBe(false);

  page.whileLoading(work(), { message });
  page.whileLoading(work(), { message });
  pass(300);
  await end(1);
  expect(shown(message)).toBe(true);
  await end(2);
  expect(shown(message)).toBe(false);

  // Whoever doesn't want to wait any longer can go.
  act(() => void page.whileLoading(work(), { message, delay: 0 }));
  expect([pressBackKey(page), shown(message), pressBackKey(page)]).toEqual([true, false, false]);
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
