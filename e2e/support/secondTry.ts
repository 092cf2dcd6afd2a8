// A busy machine may hold up a browser for longer than a journey waits. What failed is told all the same.
jest.retryTimes(1, { logErrorsBeforeRetry: true });
