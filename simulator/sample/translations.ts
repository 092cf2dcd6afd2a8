/*
 * Spreads one text per language over a profile's suffixed field names.
 */
import type { LocaleCode } from '@orsel/i18n/Local';

export type Translations = Readonly<Record<LocaleCode, string>>;

export const translations = (en: string, zhCN: string, zhHK = zhCN): Translations => ({
  en,
  zhCN,
  zhHK,
});

/** Returns a profile field with its variants: `Desc`, `Desc_en`, `Desc_zhCN`, `Desc_zhHK`. */
export function localisedFields<const Field extends string>(
  field: Field,
  { en, zhCN, zhHK }: Translations,
) {
  // Computed keys widen to `string`, so the cast restores the exact names.
  return {
    [field]: zhCN,
    [`${field}_en`]: en,
    [`${field}_zhCN`]: zhCN,
    [`${field}_zhHK`]: zhHK,
  } as Record<Field | `${Field}_${LocaleCode}`, string>;
}
