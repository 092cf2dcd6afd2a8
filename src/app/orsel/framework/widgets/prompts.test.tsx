/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
import { strings } from '@orsel/i18n/strings';
import { act, fireEvent, render, screen } from '@testing-library/react';
import { confirm } from '../dialogs/confirm';
import { OverlayLayer } from '../overlay/OverlayLayer';
import { overlayStack } from '../overlay/overlayStack';
import { screenOverlays } from '../overlay/ScreenOverlays';
import { promptForWifiPassword } from './promptForWifiPassword';
import { showWheelPicker } from './showWheelPicker';

let closeScreen = () => {};
const createFakeScreen = () => {
  const unmountCallbacks: (() => void)[] = [];
  closeScreen = () => unmountCallbacks.forEach((callback) => void callback());
  return {
    overlays: screenOverlays({
      isFocused: true,
      addCleanup: (callback) => unmountCallbacks.push(callback),
    }),
  };
};
let fakeScreen = createFakeScreen();
const pick = () =>
  showWheelPicker(fakeScreen, { title: 'Hour', wheels: [['1', '2']], selected: [1] });
const promptForPassword = () =>
  promptForWifiPassword(fakeScreen, {
    title: 'Robin at home',
    placeholder: 'Password',
    value: 'old',
  });

beforeEach(() => {
  fakeScreen = createFakeScreen();
});

test('a picker or prompt resolves with the selection or the typed text', async () => {
  render(<OverlayLayer />);
  const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }));
  const answers: Promise<unknown>[] = [];
  act(() => void answers.push(pick()));
  press(strings('common.confirmTxt'));
  act(() => void answers.push(confirm(fakeScreen, { content: 'Really?' })));
  press(strings('common.confirmTxt'));
  act(() => void answers.push(promptForPassword()));
  const field = screen.getByPlaceholderText('Password');
  expect(field.getAttribute('type')).toBe('password');
  fireEvent.change(field, { target: { value: 'new' } });
  press(strings('common.confirmTxt'));
  expect(await Promise.all(answers)).toEqual([[1], true, 'new']);
  expect(screen.queryByRole('dialog')).toBeNull();
});

test.each([
  ['the back key', () => overlayStack.handleBackKey()],
  ['another prompt', () => [pick(), promptForPassword()]],
  ['closing the screen', () => closeScreen()],
])('a picker or prompt resolves with undefined after %s', async (_, closePrompts) => {
  const answers = [pick(), promptForPassword()];
  // Called twice, because the back key closes only one of the two at a time.
  closePrompts();
  closePrompts();
  expect(await Promise.all(answers)).toEqual([undefined, undefined]);
  closeScreen();
  expect(await pick()).toBeUndefined();
});
