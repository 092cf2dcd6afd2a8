import { SystemModule } from '@platform/native/SystemModule';
import { forbidCapture } from './screenCapture';

test('a screen that closes leaves the others protected', () => {
  const forbid = jest.spyOn(SystemModule, 'enableSecureFlag').mockImplementation();
  const allow = jest.spyOn(SystemModule, 'disableSecureFlag').mockImplementation();
  const [signIn, webPage] = [forbidCapture(), forbidCapture()];
  expect(forbid).toHaveBeenCalled();
  webPage();
  webPage();
  expect(allow).not.toHaveBeenCalled();
  signIn();
  expect(allow).toHaveBeenCalledTimes(1);
});
