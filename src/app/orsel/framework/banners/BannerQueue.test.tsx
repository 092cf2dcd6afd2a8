/** @jest-environment jsdom */

import { clearCache } from '@orsel/foundation/session/clearCache';
import { openStore } from '@orsel/testing/openStore';
import { act, fireEvent, render, screen } from '@testing-library/react';
import { BasePageStore } from '../BasePageStore';
import { OverlayLayer } from '../overlay/OverlayLayer';

class NewsPageStore extends BasePageStore {
  readonly name = 'NewsPageStore';
}

/** Measures everything as soon as it is drawn; jsdom lays nothing out. */
class LayoutAtOnce implements ResizeObserver {
  constructor(private readonly tell: ResizeObserverCallback) {}
  observe(target: Element) {
    this.tell([{ target } as ResizeObserverEntry], this);
  }
  unobserve() {}
  disconnect() {}
}

/** In steps: React's effects wait for the end of each, and the banners' timers begin in effects. */
function pass(milliseconds: number) {
  for (let step = 0; step < milliseconds; step += 50) {
    act(() => jest.advanceTimersByTime(50));
  }
}

const shown = (...texts: string[]) => texts.filter((text) => screen.queryByText(text));

beforeEach(() => {
  jest.useFakeTimers();
  window.ResizeObserver = LayoutAtOnce;
});
afterEach(() => jest.useRealTimers());

test('banners come one after another, and a tap keeps a notice a little longer', () => {
  const { screen: page, close } = openStore(new NewsPageStore());
  render(<OverlayLayer />);
  const onClick = jest.fn();
  const notice = { headerTitle: 'Bell', content: 'Somebody is at the door', onClick };
  act(() => {
    page.showTopMessagePop({ message: 'one' });
    page.showTopMessagePop({ message: 'two' });
    page.showTopNoticePop(notice);
  });
  close();
  pass(1500);
  expect(shown('one', 'two', 'Bell')).toEqual(['one', 'Bell']);
  fireEvent.click(screen.getByText('Bell'));
  expect(onClick).toHaveBeenCalledWith(notice);
  pass(1000);
  expect(shown('one', 'two', 'Bell')).toEqual(['two', 'Bell']);
  pass(1300);
  expect(shown('one', 'two', 'Bell')).toEqual(['two']);
  pass(1000);
  expect(shown('one', 'two', 'Bell')).toEqual([]);
});

test('no dialog lies over a banner, which may lead on', () => {
  const { screen: page, close } = openStore(new NewsPageStore());
  render(<OverlayLayer />);
  act(() => {
    page.showTopMessagePop({ message: 'one' });
    page.showWarnPopup({ content: 'The battery is low' });
  });
  const banner = screen.getByText('one');
  const dialog = screen.getByText('The battery is low');
  const { DOCUMENT_POSITION_FOLLOWING } = Node;
  expect(dialog.compareDocumentPosition(banner)).toBe(DOCUMENT_POSITION_FOLLOWING);
  expect(banner.closest('[aria-hidden="true"]')).toBeNull();
  act(clearCache);
  act(close);
});

test('nobody reads what was for the user before them', () => {
  const { screen: page, close } = openStore(new NewsPageStore());
  render(<OverlayLayer />);
  const show = (...messages: string[]) =>
    act(() => {
      for (const message of messages) {
        page.showTopMessagePop({ message });
      }
    });
  show('one', 'two');
  pass(1500);
  act(clearCache);
  pass(500);
  expect(shown('one', 'two')).toEqual([]);
  show('three', 'four');
  // When the first one would have gone.
  pass(1000);
  expect(shown('one', 'two', 'three', 'four')).toEqual(['three']);
  close();
});
