import type { LocaleCode } from '@orsel/i18n/Local';

/** A field of a profile with its translations: `Desc`, `Desc_zhCN`, `Desc_zhHK`, `Desc_en`. */
export type LocalizedFields<Field extends string, Value = string> = {
  readonly [Name in Field | `${Field}_${LocaleCode}`]?: Value;
};

/** Includes the minimum but not the maximum. An empty bound is ignored. */
export interface VersionRange {
  readonly MinVersion?: string;
  readonly MaxVersion?: string;
}
