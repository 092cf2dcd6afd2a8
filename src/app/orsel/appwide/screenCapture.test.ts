import { SystemModule } from '@platform/native/SystemModule';
import { forbidCapture } from './screenCapture';

test('keeps other screens protected when one closes', () => {
  const forbid = jest.spyOn(SystemModule, 'enableSecureFlag').mockImplementation();
  const allow = jest.spyOn(SystemModule, 'disableSecureFlag').mockImplementation();
  const [releaseSignIn, releaseWebPage] = [forbidCapture(), forbidCapture()];
  expect(forbid).toHaveBeenCalled();
  releaseWebPage();
  // A second release must have no effect.
  releaseWebPage();
  expect(allow).not.toHaveBeenCalled();
  releaseSignIn();
  expect(allow).toHaveBeenCalledTimes(1);
});
