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
  const drawn = render(<OverlayLayer />);
  const heard: (string | undefined)[] = [];
  /** Asks for a password, and notes what comes. */
  const ask = (keypad: () => Promise<string | undefined>) =>
    act(() => void keypad().then((password) => heard.push(password)));
  const close = () => {
    act(opened.close);
    drawn.unmount();
  };
  return { heard, ask, page: opened.screen, close };
}

/** "<" deletes. */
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

test('the last digit hands the password over', async () => {
  const { heard, ask, page, close } = open();
  ask(() => page.showEnterManageKeyboard(lock));
  await type('<123<4567');
  ask(() => page.showKeyboard({ title: 'Password', maxLength: 4 }));
  await type('1234');
  expect(heard).toEqual(['124567', '1234']);
  expect(page.overlays.pwdView.isOpen).toBe(false);
  close();
});

test('nobody captures a keypad', async () => {
  const forbid = jest.spyOn(SystemModule, 'enableSecureFlag').mockImplementation();
  const allow = jest.spyOn(SystemModule, 'disableSecureFlag').mockImplementation();
  const { ask, page, close } = open();
  const calls = () => [forbid.mock.calls.length, allow.mock.calls.length];
  ask(() => page.showEnterManageKeyboard(lock));
  expect(calls()).toEqual([1, 0]);
  await type('246810');
  expect(calls()).toEqual([1, 1]);
  ask(() => page.showKeyboard({ title: 'Password' }));
  expect(calls()).toEqual([2, 1]);
  close();
  expect(calls()).toEqual([2, 2]);
});

test('who leaves the management password hands over what there is, for the lock to be left', async () => {
  const { heard, ask, page, close } = open();
  ask(() => page.showEnterManageKeyboard(lock));
  await type('98');
  await press(strings('common.cancelTxt'));
  await act(async () => fireEvent.click(screen.getByText(strings('common.confirmTxt'))));
  expect(heard).toEqual(['98']);
  close();
});

test('a password that is given up is none: by its button, the back key, another keypad, the screen', async () => {
  const { heard, ask, page, close } = open();
  const keypad = () => page.showKeyboard({ title: 'Password' });
  ask(keypad);
  await press(strings('common.cancelTxt'));
  ask(keypad);
  // The back key first takes what lies above.
  act(() => page.showTip('Look'));
  await act(async () => void page.onSuperBackClicked());
  expect(heard.length).toBe(1);
  await act(async () => void page.onSuperBackClicked());
  ask(keypad);
  ask(keypad);
  await act(async () => {});
  close();
  await act(async () => {});
  expect(heard).toEqual([undefined, undefined, undefined, undefined]);
});
