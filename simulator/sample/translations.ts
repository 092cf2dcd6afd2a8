import type { LocaleCode } from '@orsel/i18n/Local';

/** What a thing is called in the app's languages. */
export type Names = Readonly<Record<LocaleCode, string>>;

export const names = (en: string, zhCN: string, zhHK = zhCN): Names => ({ en, zhCN, zhHK });

/** A field of a profile with its variants: `Desc`, `Desc_en`, `Desc_zhCN`, `Desc_zhHK`. */
export function localised<const Field extends string>(field: Field, { en, zhCN, zhHK }: Names) {
  return {
    [field]: zhCN,
    [`${field}_en`]: en,
    [`${field}_zhCN`]: zhCN,
    [`${field}_zhHK`]: zhHK,
  } as Record<Field | `${Field}_${LocaleCode}`, string>;
}
