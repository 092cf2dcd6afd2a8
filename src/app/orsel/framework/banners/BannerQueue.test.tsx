/** @jest-environment jsdom */

import { clearCache } from '@orsel/foundation/session/clearCache';
import { openStore } from '@orsel/testing/openStore';
import { act, fireEvent, render, screen } from '@testing-library/react';
import { BasePageStore } from '../BasePageStore';
import { OverlayLayer } from '../overlay/OverlayLayer';

class NewsPageStore extends BasePageStore {
  readonly name = 'NewsPageStore';
}

/** Reports a size immediately, because jsdom has no layout. */
class ImmediateResizeObserver implements ResizeObserver {
  constructor(private readonly notify: ResizeObserverCallback) {}
  observe(target: Element) {
    this.notify([{ target } as ResizeObserverEntry], this);
  }
  unobserve() {}
  disconnect() {}
}

/** Advances in small steps, because the timers of the banners start in React effects. */
function advance(milliseconds: number) {
  for (let step = 0; step < milliseconds; step += 50) {
    act(() => jest.advanceTimersByTime(50));
  }
}

const shown = (...texts: string[]) => texts.filter((text) => screen.queryByText(text));

beforeEach(() => {
  jest.useFakeTimers();
  window.ResizeObserver = ImmediateResizeObserver;
});
afterEach(() => jest.useRealTimers());

test('shows one message and one notice at a time, and keeps a tapped notice open longer', () => {
  const { screen: page, unmount } = openStore(new NewsPageStore());
  render(<OverlayLayer />);
  const onClick = jest.fn();
  const notice = { headerTitle: 'Bell', content: 'Somebody is at the door', onClick };
  act(() => {
    page.showTopMessagePop({ message: 'one' });
    page.showTopMessagePop({ message: 'two' });
    page.showTopNoticePop(notice);
  });
  // The banners stay open when their screen closes.
  unmount();
  advance(1500);
  expect(shown('one', 'two', 'Bell')).toEqual(['one', 'Bell']);
  // Banners stay for about two seconds. A tap restarts this time.
  fireEvent.click(screen.getByText('Bell'));
  expect(onClick).toHaveBeenCalledWith(notice);
  advance(1000);
  expect(shown('one', 'two', 'Bell')).toEqual(['two', 'Bell']);
  advance(1300);
  expect(shown('one', 'two', 'Bell')).toEqual(['two']);
  advance(1000);
  expect(shown('one', 'two', 'Bell')).toEqual([]);
});

test('shows banners above dialogs', () => {
  const { screen: page, unmount } = openStore(new NewsPageStore());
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
  // Signs out, which removes the banner.
  act(clearCache);
  act(unmount);
});

test('drops the current and the queued banners on sign-out', () => {
  const { screen: page, unmount } = openStore(new NewsPageStore());
  render(<OverlayLayer />);
  const show = (...messages: string[]) =>
    act(() => {
      for (const message of messages) {
        page.showTopMessagePop({ message });
      }
    });
  show('one', 'two');
  advance(1500);
  act(clearCache);
  advance(500);
  expect(shown('one', 'two')).toEqual([]);
  show('three', 'four');
  // Meanwhile, the timer of the first banner ends. It must not close the new one.
  advance(1000);
  expect(shown('one', 'two', 'three', 'four')).toEqual(['three']);
  unmount();
});
