import { SystemModule } from '@platform/native/SystemModule';
import { forbidCapture } from './screenCapture';

test('keeps other screens protected when one closes', () => {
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
