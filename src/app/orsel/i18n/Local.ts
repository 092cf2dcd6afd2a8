/** The languages of the app. `text` is the code by which data from outside names its variants. */
export const Local = {
  zhCN: { text: 'zhCN', code: 0, desc: '简体中文' },
  zhHK: { text: 'zhHK', code: 1, desc: '繁體中文' },
  en: { text: 'en', code: 2, desc: 'English' },
} as const;

export type LocaleCode = keyof typeof Local;

export const Locals = [Local.zhCN, Local.zhHK, Local.en] as const;

/** For data from outside that lacks the current language. */
export const defaultLocale = Local.en;
