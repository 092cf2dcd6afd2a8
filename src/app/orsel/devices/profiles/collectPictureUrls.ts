import { getCurrentLocal } from '@orsel/i18n/strings';

const isForOtherLanguage = (field: string) =>
  /_(zhCN|zhHK|en)$/.test(field) && !field.endsWith(`_${getCurrentLocal()}`);

/** Returns the URLs of all pictures in a profile. Skips `Url`, which is a link to a web page. */
export function collectPictureUrls(profile: object): string[] {
  return Object.entries(profile).flatMap(([field, value]) => {
    if (field === 'Url' || isForOtherLanguage(field)) {
      return [];
    }
    if (typeof value === 'object' && value !== null) {
      return collectPictureUrls(value);
    }
    return typeof value === 'string' && value.startsWith('http') ? [value] : [];
  });
}
