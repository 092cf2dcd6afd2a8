import { settings } from '@orsel/foundation/settings';
import { issueCaptchaPass } from '../../cloud/captcha';
import { jsonResponse, site, textResponse } from '../Site';

/** Asked by the captcha page once the person has passed. */
export const captcha = site([`${settings.platformUrl}/webapp/app/captcha/pass`], {
  answer({ world, url }) {
    const pass = issueCaptchaPass(world, url.searchParams.get('captchaId') ?? '');
    return pass ? jsonResponse(pass) : textResponse(410, 'This captcha is not open.');
  },
});
