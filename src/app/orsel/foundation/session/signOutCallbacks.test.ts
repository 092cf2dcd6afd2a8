import { onNextSignOut, runSignOutCallbacks } from './signOutCallbacks';

test('calls every callback once, even if another one throws', () => {
  jest.spyOn(console, 'error').mockImplementation();
  const called: string[] = [];
  onNextSignOut(() => {
    // Registered during the sign-out, so it must not run before the next one.
    onNextSignOut(() => called.push('next'));
    throw new Error('in a service');
  });
  onNextSignOut(() => called.push('lock'));

  runSignOutCallbacks();
  expect(called).toEqual(['lock']);
  runSignOutCallbacks();
  expect(called).toEqual(['lock', 'next']);
});
