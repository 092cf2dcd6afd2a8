import { getCurrentLocal } from '@orsel/i18n/strings';

declare module '@orsel/foundation/events/EventPayloads' {
  interface EventPayloads {
    /** Null leaves the selection unchanged. */
    onSelectCountry: Country | null;
  }
}

/** A country or region in which users can register. */
export interface Country {
  /** Usually the ISO code. Some codes are wrong, and two countries may have the same one. */
  readonly shortName: string;
  readonly name_zhCN: string;
  readonly name_zhHK: string;
  readonly name_en: string;
  /** The calling code without "+". */
  readonly tel: string;
  /** The name in the app's language. Set only by the country picker. */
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

/** The preselected country while nobody is signed in. By design, this is Thailand if the app is in English. */
export const defaultCountry = () => (getCurrentLocal() === 'en' ? thailand : china);

export const countryName = (country: Country) =>
  country.name ?? country[`name_${getCurrentLocal()}`];
