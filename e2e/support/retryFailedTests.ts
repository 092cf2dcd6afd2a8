// On a busy machine, the browser may respond too late. The first error is still logged.
jest.retryTimes(1, { logErrorsBeforeRetry: true });
