import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';
import { configs } from '@orsel/foundation/environment';
import { Log_W } from '@orsel/foundation/log/Log';
import { getCurrentLocal } from '@orsel/i18n/strings';

const { CAPTCHA_H5 } = CONSTANT.APP_DEVELOPER;

/**
 * Returns the URL of the captcha page. Empty if it isn't configured. `postUrl`: URL of the back end.
 */
export function resolveCaptchaPageUrl(
  postUrl: string = configs.postUrl,
  pagePath: string = CAPTCHA_H5.pagePath,
): string {
  // The app contains no inline page, so `useInlineHtml` turns the captcha off.
  if (CAPTCHA_H5.useInlineHtml || !postUrl || !pagePath) {
    Log_W('The captcha page has no URL');
    return '';
  }
  if (/^https?:\/\//.test(pagePath)) {
    return pagePath;
  }
  const [origin] = /^https?:\/\/[^/]+/i.exec(postUrl) ?? [postUrl.replace(/\/+$/, '')];
  return `${origin}/${pagePath.replace(/^\//, '')}`;
}

/** Returns the app's language, in the codes that the captcha page uses. */
const resolveCaptchaLanguage = () =>
  ({ zhCN: 'zho', zhHK: 'zho-hk', en: 'eng' })[getCurrentLocal()];

/** Adds the parameters for the captcha to the page's URL. */
export function buildPageUrl(pageUrl: string, captchaId: string): string {
  if (!pageUrl || !captchaId) {
    return '';
  }
  const data = JSON.stringify({
    captchaId,
    protocol: pageUrl.startsWith('https://') ? 'https://' : 'http://',
    language: resolveCaptchaLanguage(),
  });
  return `${pageUrl}${pageUrl.includes('?') ? '&' : '?'}data=${encodeURIComponent(data)}`;
}
