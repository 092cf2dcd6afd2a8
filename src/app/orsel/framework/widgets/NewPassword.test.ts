import type { WarnPopupOptions } from '../dialogs/WarnPopup';
import { NewPassword } from './NewPassword';

test('requires a strong password typed twice, and starts over after an error', () => {
  const popups: WarnPopupOptions[] = [];
  const showWarnPopup = (options: WarnPopupOptions) => popups.push(options);
  const save = jest.fn();
  const entry = new NewPassword(
    { pageView: { showWarnPopup } },
    { prompts: ['first', 'again'], save },
  );
  const type = (digits: string) => [...digits].forEach(entry.type);
  const confirmError = () => popups.pop()?.confirmBtnOnPress?.();

  type('123456');
  expect([entry.prompt, entry.digits]).toEqual(['first', '123456']);
  confirmError();
  type('28407');
  entry.removeLast();
  type('71');
  expect([entry.prompt, entry.digits]).toEqual(['again', '']);
  type('284072');
  confirmError();
  expect(entry.prompt).toBe('first');

  type('284071');
  // 284072 doesn't match the first input. The next digit, 1, replaces the 2 at the end.
  type('2840721');
  expect(save).toHaveBeenCalledWith('284071');
  expect(popups).toHaveLength(1);
});
