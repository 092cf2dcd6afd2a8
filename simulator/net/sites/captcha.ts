import { settings } from '@orsel/foundation/settings';
import { passCaptcha } from '../../cloud/captcha';
import { jsonAnswer, site, textAnswer } from '../Site';

/** Asked by the captcha page once the person has passed. */
export const captcha = site([`${settings.platformUrl}/webapp/app/captcha/pass`], {
  answer({ world, address }) {
    const pass = passCaptcha(world, address.searchParams.get('captchaId') ?? '');
    return pass ? jsonAnswer(pass) : textAnswer(410, 'This captcha is not open.');
  },
});
