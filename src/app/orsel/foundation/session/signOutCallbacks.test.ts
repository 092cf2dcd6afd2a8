import { onSignOut, runSignOutCallbacks } from './signOutCallbacks';

test('every service ends with its account, once, even beside one that fails', () => {
  jest.spyOn(console, 'error').mockImplementation();
  const ended: string[] = [];
  onSignOut(() => {
    // The next account's service may be built meanwhile; it has to stay.
    onSignOut(() => ended.push('next'));
    throw new Error('in a service');
  });
  onSignOut(() => ended.push('lock'));

  runSignOutCallbacks();
  expect(ended).toEqual(['lock']);
  runSignOutCallbacks();
  expect(ended).toEqual(['lock', 'next']);
});
