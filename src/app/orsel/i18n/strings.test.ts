import { en } from './en';
import { Locals } from './Local';
import { localeFromTag, setLanguage, strings } from './strings';
import type { Texts } from './Texts';
import { zhCN } from './zhCN';
import { zhHK } from './zhHK';

test.each([
  ['zhCN', ['zh-Hans-CN', 'zh-Hans', 'zh-CN', 'zhCN', 'ZH-cn', '']],
  // Without "Hans" or "CN", Chinese counts as traditional.
  ['zhHK', ['zh-Hant-TW', 'zh-HK', 'zh-TW', 'zh-SG', 'zh']],
  ['en', ['en-US', 'ja-JP', 'fr']],
])('chooses the language %s for the system languages %p', (locale, tags) => {
  expect(tags.map(localeFromTag)).toEqual(tags.map(() => locale));
});

test('inserts the values and leaves the rest of the text unchanged', () => {
  // `$&` and placeholders that are part of a value must stay as they are.
  const version = '2.1.0 $& {{time}}';
  const filled = Locals.map(({ text }) => {
    setLanguage(text);
    return strings('common.appUpgradePopCurrentVersionTitle', { version });
  });
  expect(filled).toEqual([
    `当前版本： ${version}`,
    `目前版本： ${version}`,
    `Current Version: ${version}`,
  ]);
});

test('uses the same placeholders in every language', () => {
  const placeholders = (table: Texts) =>
    Object.entries(table).flatMap(([namespace, texts]) =>
      Object.entries<string>(texts).map(
        ([name, text]) => `${namespace}.${name} ${[...new Set(text.match(/{{\w+}}/g))].sort()}`,
      ),
    );
  expect(placeholders(zhCN).sort()).toEqual(placeholders(en).sort());
  expect(placeholders(zhHK).sort()).toEqual(placeholders(en).sort());
});

test.each([
  ['zhCN', zhCN],
  ['zhHK', zhHK],
])('%s has no untranslated English texts', (_, texts) => {
  const all = Object.values(texts)
    .flatMap((group) => Object.values(group))
    .map((text) => text.replace(/{{\w+}}/g, ''));
  const english = all.filter((text) => !/\p{Script=Han}/u.test(text) && /[a-z]{3}/i.test(text));
  expect(english).toEqual([texts.common.appName]);
});
