import { en } from './en';
import { Locals } from './Local';
import { localeFor, setLanguage, strings } from './strings';
import { zhCN } from './zhCN';
import { zhHK } from './zhHK';

test.each([
  ['zhCN', ['zh-Hans-CN', 'zh-Hans', 'zh-CN', 'zhCN', 'ZH-cn', '']],
  ['zhHK', ['zh-Hant-TW', 'zh-HK', 'zh-TW', 'zh-SG', 'zh']],
  ['en', ['en-US', 'ja-JP', 'fr']],
])('chooses %s for %p', (locale, tags) => {
  expect(tags.map(localeFor)).toEqual(tags.map(() => locale));
});

test('fills in the values and leaves the rest of a text as it is', () => {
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

test('the texts of a key want the same values in every language', () => {
  const placeholders = (table: object) =>
    JSON.stringify(table, (_, text) =>
      typeof text === 'string' ? String(text.match(/{{\w+}}/g)?.sort()) : text,
    );
  expect(placeholders(zhCN)).toBe(placeholders(en));
  expect(placeholders(zhHK)).toBe(placeholders(en));
});
