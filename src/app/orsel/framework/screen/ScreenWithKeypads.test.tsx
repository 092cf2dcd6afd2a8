/** @jest-environment jsdom */
import { strings } from '@orsel/i18n/strings';
import { openStore } from '@orsel/testing/openStore';
import { act, fireEvent, render, screen } from '@testing-library/react';
import { BasePageStore } from '../BasePageStore';
import { OverlayLayer } from '../overlay/OverlayLayer';

class PasswordPageStore extends BasePageStore {
  readonly name = 'PasswordPageStore';
  heard: string[] = [];

  override onInputPwdSuccess(password: string) {
    this.heard.push(password);
  }

  override onInputPwdCancel() {
    this.heard.push('cancelled');
  }
}

function open() {
  const store = new PasswordPageStore();
  const opened = openStore(store);
  const drawn = render(<OverlayLayer />);
  const close = () => {
    act(opened.close);
    drawn.unmount();
  };
  return { store, page: opened.screen, close };
}

/** "<" deletes. */
function type(keys: string) {
  for (const key of keys) {
    fireEvent.click(
      key === '<' ? screen.getByLabelText(strings('common.deleteTxt')) : screen.getByText(key),
    );
  }
}

const filledCells = () => screen.getByLabelText(/\d \/ \d/).getAttribute('aria-label');
const lock = { lockSn: '22****A7F3', markStr: '9C4E' };

test('the sixth digit of the management password hands it over', () => {
  const { store, page, close } = open();
  act(() => page.showEnterManageKeyboard(lock));
  type('<123<4567');
  expect(store.heard).toEqual(['124567']);
  expect(page.overlays.pwdView.isOpen).toBe(false);

  // Leaving hands over what there is, for the store to refuse.
  act(() => page.showEnterManageKeyboard(lock));
  type('98');
  fireEvent.click(screen.getByLabelText(strings('common.cancelTxt')));
  fireEvent.click(screen.getByText(strings('common.confirmTxt')));
  expect(store.heard).toEqual(['124567', '98']);
  close();
});

test('a password that its screen has put away goes on later, and belongs to its own keypad', () => {
  const { store, page, close } = open();
  const options = { title: 'Password', maxLength: 4, onCloseClick: () => page.hidenPwdView() };
  act(() => page.showKeyboard(options));
  type('12');
  fireEvent.click(screen.getByLabelText(strings('common.cancelTxt')));
  act(() => page.showEnterManageKeyboard(lock));
  expect(filledCells()).toBe('0 / 6');
  act(() => page.showKeyboard(options));
  expect(filledCells()).toBe('2 / 2');
  type('34');
  expect(store.heard).toEqual(['1234']);
  close();
});

test('the back key gives a password up, but not from under another pop-up', () => {
  const { store, page, close } = open();
  act(() => page.showKeyboard({ title: 'Password' }));
  type('12');
  act(() => page.showManageTimeOutPop(10));
  act(() => void page.onSuperBackClicked());
  expect(filledCells()).toBe('2 / 2');
  act(() => page.hidenManageTimeoutPopup());
  act(() => void page.onSuperBackClicked());
  act(() => page.showKeyboard({ title: 'Password' }));
  expect([store.heard, filledCells()]).toEqual([['cancelled'], '0 / 0']);
  close();
});
