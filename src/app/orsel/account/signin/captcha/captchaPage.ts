import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';
import { configs } from '@orsel/foundation/environment';
import { Log_W } from '@orsel/foundation/log/Log';
import { getCurrentLocal } from '@orsel/i18n/strings';

const { CAPTCHA_H5 } = CONSTANT.APP_DEVELOPER;

/** The captcha page of the back end in use; empty where the settings don't tell it. */
export function resolveCaptchaPageUrl(
  postUrl: string = configs.postUrl,
  pagePath: string = CAPTCHA_H5.pagePath,
): string {
  // There is no markup of our own, so that setting leaves no captcha.
  if (CAPTCHA_H5.useInlineHtml || !postUrl || !pagePath) {
    Log_W('The captcha page has no address');
    return '';
  }
  if (/^https?:\/\//.test(pagePath)) {
    return pagePath;
  }
  const [origin] = /^https?:\/\/[^/]+/i.exec(postUrl) ?? [postUrl.replace(/\/+$/, '')];
  return `${origin}/${pagePath.replace(/^\//, '')}`;
}

/** As the page names the languages. */
const resolveCaptchaLanguage = () =>
  ({ zhCN: 'zho', zhHK: 'zho-hk', en: 'eng' })[getCurrentLocal()];

/** The page with the captcha that it is to show. */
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
