/**
 * Languages of the app. `text` is the language code in device profiles and other external data. `code` and
 * `desc` aren't used.
 */
export const Local = {
  zhCN: { text: 'zhCN', code: 0, desc: '简体中文' },
  zhHK: { text: 'zhHK', code: 1, desc: '繁體中文' },
  en: { text: 'en', code: 2, desc: 'English' },
} as const;

export type LocaleCode = keyof typeof Local;

export const Locals = [Local.zhCN, Local.zhHK, Local.en] as const;

/** Fallback for external data without a text in the current language. */
export const defaultLocale = Local.en;
