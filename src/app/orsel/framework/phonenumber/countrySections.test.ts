import type { LocaleCode } from '@orsel/i18n/Local';
import { setLanguage } from '@orsel/i18n/strings';
import { countrySections } from './countrySections';

afterAll(() => setLanguage('zhCN'));

// Countries with the same first letter keep the order of `phoneAreData`, which isn't alphabetical.
test.each<[LocaleCode, string, string, string]>([
  ['en', 'ABCDEFGHIJKLMNOPQRSTUVYZ', 'P', 'Palestine, Panama, Peru'],
  ['zhCN', 'ABCDEFGHJKLMNPRSTWXYZ', 'C', '朝鲜'],
  ['zhHK', 'ABCDEFGHJKLMNPRSTWXYZ', 'C', '朝鮮'],
])('%s: lists all countries by first letter', (language, allLetters, letter, firstCountries) => {
  setLanguage(language);
  const sections = countrySections();
  expect(sections.map(({ title }) => title).join('')).toBe(allLetters);
  expect(new Set(sections.flatMap(({ data }) => data)).size).toBe(192);
  const names = sections.find(({ title }) => title === letter)?.data.map(({ name }) => name);
  expect(names?.slice(0, 3).join(', ')).toBe(firstCountries);
});
