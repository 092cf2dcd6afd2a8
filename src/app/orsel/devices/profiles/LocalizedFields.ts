import type { LocaleCode } from '@orsel/i18n/Local';

/** A field of a profile with its variants by language: `Desc`, `Desc_zhCN`, `Desc_zhHK`, `Desc_en`. */
export type LocalizedFields<Field extends string, Value = string> = {
  readonly [Name in Field | `${Field}_${LocaleCode}`]?: Value;
};

/** From the minimum up to, but without, the maximum. An empty bound is open. */
export interface VersionRange {
  readonly MinVersion?: string;
  readonly MaxVersion?: string;
}
