/** Answers to what some screens ask in Chinese, whatever the language of the app. */
export const inChinese = { cancel: '取消', confirm: '确定' } as const;
