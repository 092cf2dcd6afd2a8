import { getCurrentLocal } from '@orsel/i18n/strings';

declare module '@orsel/foundation/events/EventPayloads' {
  interface EventPayloads {
    onSelectCountry: Country | null;
  }
}

/** A country or region whose phone numbers can have an account. */
export interface Country {
  /** Not unique, and not always the ISO code. */
  readonly shortName: string;
  readonly name_zhCN: string;
  readonly name_zhHK: string;
  readonly name_en: string;
  /** The dialling code without "+". */
  readonly tel: string;
  /** In the language of the app; the country picker puts it there. */
  readonly name?: string;
}

export const china: Country = {
  shortName: 'CN',
  name_zhCN: '中国',
  name_zhHK: '中國',
  name_en: 'China',
  tel: '86',
};

const thailand: Country = {
  shortName: 'TH',
  name_zhCN: '泰国',
  name_zhHK: '泰國',
  name_en: 'Thailand',
  tel: '66',
};

/** Where a screen that asks for a phone number starts. */
export const defaultCountry = () => (getCurrentLocal() === 'en' ? thailand : china);

export const countryName = (country: Country) =>
  country.name ?? country[`name_${getCurrentLocal()}`];
