import { onSignOut, runSignOutCallbacks } from './signOutCallbacks';

test('calls every callback once, even if another one throws', () => {
  jest.spyOn(console, 'error').mockImplementation();
  const called: string[] = [];
  onSignOut(() => {
    // Registered during the sign-out, so it must not run before the next one.
    onSignOut(() => called.push('next'));
    throw new Error('in a service');
  });
  onSignOut(() => called.push('lock'));

  runSignOutCallbacks();
  expect(called).toEqual(['lock']);
  runSignOutCallbacks();
  expect(called).toEqual(['lock', 'next']);
});
