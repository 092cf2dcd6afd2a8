import { dropAccountServices, endWithAccount } from './signOutCallbacks';

test('every service ends with its account, once, even beside one that fails', () => {
  jest.spyOn(console, 'error').mockImplementation();
  const ended: string[] = [];
  endWithAccount(() => {
    // The next account's service may be built meanwhile; it has to stay.
    endWithAccount(() => ended.push('next'));
    throw new Error('in a service');
  });
  endWithAccount(() => ended.push('lock'));

  dropAccountServices();
  expect(ended).toEqual(['lock']);
  dropAccountServices();
  expect(ended).toEqual(['lock', 'next']);
});
