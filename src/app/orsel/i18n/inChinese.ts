/** Shared texts of screens that are always in Chinese. */
export const inChinese = { cancel: '取消', confirm: '确定', endOfList: '没有更多数据了' } as const;
