/**
 * Languages of the app. Device profiles and other external data use the same codes, for example in
 * `Desc_zhCN`.
 */
export const Local = {
  zhCN: { text: 'zhCN', code: 0, desc: '简体中文' },
  zhHK: { text: 'zhHK', code: 1, desc: '繁體中文' },
  en: { text: 'en', code: 2, desc: 'English' },
} as const;

export type LocaleCode = keyof typeof Local;

export const Locals = [Local.zhCN, Local.zhHK, Local.en] as const;

/** Unused. `localeFromTag` chooses the language. */
export const defaultLocale = Local.en;
