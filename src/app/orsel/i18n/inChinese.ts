/** What several screens say in Chinese, whatever the language of the app. */
export const inChinese = { cancel: '取消', confirm: '确定', endOfList: '没有更多数据了' } as const;
