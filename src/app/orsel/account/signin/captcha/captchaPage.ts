import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';
import { configs } from '@orsel/foundation/environment';
import { Log_W } from '@orsel/foundation/log/Log';
import { getCurrentLocal } from '@orsel/i18n/strings';

const { CAPTCHA_H5 } = CONSTANT.APP_DEVELOPER;

/** `postUrl`: URL of the back end. */
export function resolveCaptchaPageUrl(
  postUrl: string = configs.postUrl,
  pagePath: string = CAPTCHA_H5.pagePath,
): string {
  // `useInlineHtml` isn't supported: the app contains no inline page.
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
