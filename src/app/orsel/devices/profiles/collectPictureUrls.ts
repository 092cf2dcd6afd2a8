import { getCurrentLocal } from '@orsel/i18n/strings';

/** For people who read something else. */
const isVariant = (field: string) =>
  /_(zhCN|zhHK|en)$/.test(field) && !field.endsWith(`_${getCurrentLocal()}`);

/** The addresses of all pictures in a profile. "Url" leads to a web page. */
export function collectPictureUrls(profile: object): string[] {
  return Object.entries(profile).flatMap(([field, value]) => {
    if (field === 'Url' || isVariant(field)) {
      return [];
    }
    if (typeof value === 'object' && value !== null) {
      return collectPictureUrls(value);
    }
    return typeof value === 'string' && value.startsWith('http') ? [value] : [];
  });
}
