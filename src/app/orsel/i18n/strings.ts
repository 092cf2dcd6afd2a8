import { en } from './en';
import type { LocaleCode } from './Local';
import type { StringKey, Texts, ValuesFor } from './Texts';
import { zhCN } from './zhCN';
import { zhHK } from './zhHK';

export type { StringKey } from './Texts';

/**
 * Functions, so that only the current language is loaded: the bundler loads an imported file at its first
 * use.
 */
const tables: Record<LocaleCode, () => Texts> = {
  zhCN: () => zhCN,
  zhHK: () => zhHK,
  en: () => en,
};

let current: LocaleCode = 'zhCN';

/** Returns the app's language ("local" means "locale"). */
export function getCurrentLocal(): LocaleCode {
  return current;
}

/** Call this before the first render. Headers and tab labels don't change their language later. */
export function setLanguage(code: LocaleCode): void {
  current = code;
}

/**
 * Returns the app language for a system language such as "zh-Hans-CN" or "en-US". Chinese counts as
 * traditional unless the tag contains "Hans" or is "zh-CN".
 */
export function localeFromTag(systemTag: string): LocaleCode {
  const tag = systemTag.toUpperCase();
  if (tag && !tag.startsWith('ZH')) {
    return 'en';
  }
  const simplified = ['', 'ZH-CN', 'ZHCN'].includes(tag) || tag.includes('ZH-HANS');
  return simplified ? 'zhCN' : 'zhHK';
}

/**
 * Returns a text in the current language:
 * `strings('common.appUpgradePopNewVersionTitle', { version: '2.1.0' })`.
 */
export function strings<Key extends StringKey>(key: Key, ...[values]: ValuesFor<Key>): string {
  const table: Record<string, Record<string, string>> = tables[current]();
  const [namespace = '', name = ''] = key.split('.');
  const text = table[namespace]?.[name] ?? key;
  return values ? interpolate(text, values) : text;
}

function interpolate(text: string, values: Readonly<Record<string, string | number>>): string {
  return text.replace(/{{(\w+)}}/g, (_, name: string) => String(values[name] ?? ''));
}
