import { getCurrentLocal } from '@orsel/i18n/strings';
import { type Country, countryName } from './Country';
import { phoneAreData } from './phoneAreData';

export interface CountrySection {
  /** A capital letter. */
  readonly title: string;
  readonly data: readonly Country[];
}

/** Returns all countries, grouped by the first letter of their names in the app's language. */
export function countrySections(): CountrySection[] {
  const byLetter = new Map<string, Country[]>();
  for (const { pinyinInitial, ...country } of phoneAreData) {
    const name = countryName(country);
    const letter = getCurrentLocal() === 'en' ? name.charAt(0).toUpperCase() : pinyinInitial;
    byLetter.set(letter, [...(byLetter.get(letter) ?? []), { ...country, name }]);
  }
  return [...byLetter]
    .sort(([a], [b]) => (a < b ? -1 : 1))
    .map(([title, data]) => ({ title, data }));
}
