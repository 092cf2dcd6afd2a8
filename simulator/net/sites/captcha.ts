import { settings } from '@orsel/foundation/settings';
import { issueCaptchaPass } from '../../cloud/captcha';
import { jsonResponse, site, textResponse } from '../Site';

/** Called by the captcha page when the user has solved the captcha. */
export const captcha = site([`${settings.platformUrl}/webapp/app/captcha/pass`], {
  answer({ world, url }) {
    const pass = issueCaptchaPass(world, url.searchParams.get('captchaId') ?? '');
    return pass ? jsonResponse(pass) : textResponse(410, 'This captcha is not open.');
  },
});
