/** @jest-environment jsdom */
import { strings } from '@orsel/i18n/strings';
import { openStore } from '@orsel/testing/openStore';
import { SystemModule } from '@platform/native/SystemModule';
import { act, fireEvent, render, screen } from '@testing-library/react';
import { BasePageStore } from '../BasePageStore';
import { OverlayLayer } from '../overlay/OverlayLayer';

class PasswordPageStore extends BasePageStore {
  readonly name = 'PasswordPageStore';
}

function open() {
  const opened = openStore(new PasswordPageStore());
  const rendered = render(<OverlayLayer />);
  const results: (string | undefined)[] = [];
  const promptWith = (keypad: () => Promise<string | undefined>) =>
    act(() => void keypad().then((password) => results.push(password)));
  const close = () => {
    act(opened.unmount);
    rendered.unmount();
  };
  return { results, promptWith, page: opened.screen, close };
}

/** "<" presses the delete key. */
async function type(keys: string) {
  for (const key of keys) {
    fireEvent.click(
      key === '<' ? screen.getByLabelText(strings('common.deleteTxt')) : screen.getByText(key),
    );
  }
  await act(async () => {});
}

const press = (label: string) => act(async () => fireEvent.click(screen.getByLabelText(label)));
const lock = { lockSn: '22****A7F3', markStr: '9C4E' };

test('submits the password with the last digit', async () => {
  const { results, promptWith, page, close } = open();
  promptWith(() => page.showEnterManageKeyboard(lock));
  await type('<123<4567');
  promptWith(() => page.showKeyboard({ title: 'Password', maxLength: 4 }));
  await type('1234');
  expect(results).toEqual(['124567', '1234']);
  expect(page.overlays.pwdView.isOpen).toBe(false);
  close();
});

test('blocks screenshots while a keypad is open', async () => {
  const forbid = jest.spyOn(SystemModule, 'enableSecureFlag').mockImplementation();
  const allow = jest.spyOn(SystemModule, 'disableSecureFlag').mockImplementation();
  const { promptWith, page, close } = open();
  const calls = () => [forbid.mock.calls.length, allow.mock.calls.length];
  promptWith(() => page.showEnterManageKeyboard(lock));
  expect(calls()).toEqual([1, 0]);
  await type('246810');
  expect(calls()).toEqual([1, 1]);
  promptWith(() => page.showKeyboard({ title: 'Password' }));
  expect(calls()).toEqual([2, 1]);
  close();
  expect(calls()).toEqual([2, 2]);
});

test('returns an incomplete management password if the user closes the keypad', async () => {
  const { results, promptWith, page, close } = open();
  promptWith(() => page.showEnterManageKeyboard(lock));
  await type('98');
  await press(strings('common.cancelTxt'));
  // A popup asks whether to exit.
  await act(async () => fireEvent.click(screen.getByText(strings('common.confirmTxt'))));
  expect(results).toEqual(['98']);
  close();
});

test('returns no password if the keypad is closed by its button, the back key, another keypad or the screen', async () => {
  const { results, promptWith, page, close } = open();
  const keypad = () => page.showKeyboard({ title: 'Password' });
  promptWith(keypad);
  await press(strings('common.cancelTxt'));
  promptWith(keypad);
  // The back key closes the popup first.
  act(() => page.showTip('Look'));
  await act(async () => void page.onSuperBackClicked());
  expect(results.length).toBe(1);
  await act(async () => void page.onSuperBackClicked());
  promptWith(keypad);
  promptWith(keypad);
  await act(async () => {});
  close();
  await act(async () => {});
  expect(results).toEqual([undefined, undefined, undefined, undefined]);
});
