/** Loading message and timeout while the lock joins a network. */
export const networkJoin = { message: '门锁正在连接网络，请稍候...', timeoutMs: 60_000 };
