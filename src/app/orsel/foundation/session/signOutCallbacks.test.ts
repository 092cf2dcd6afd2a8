import { onSignOut, runSignOutCallbacks } from './signOutCallbacks';

test('calls every callback once, even if another one throws', () => {
  jest.spyOn(console, 'error').mockImplementation();
  const called: string[] = [];
  onSignOut(() => {
    // Registered for the next sign-in, so it must not run yet.
    onSignOut(() => called.push('next'));
    throw new Error('in a service');
  });
  onSignOut(() => called.push('lock'));

  runSignOutCallbacks();
  expect(called).toEqual(['lock']);
  runSignOutCallbacks();
  expect(called).toEqual(['lock', 'next']);
});
