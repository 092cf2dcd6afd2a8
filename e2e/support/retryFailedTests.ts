// On a busy machine, the browser may respond too late.
jest.retryTimes(1, { logErrorsBeforeRetry: true });
