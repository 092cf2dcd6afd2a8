import { File } from 'expo-file-system';

jest.mock('expo-file-system', () => ({
  Paths: {},
  UploadType: { BINARY_CONTENT: 0 },
  File: jest.fn(),
}));

jest.mock('./resolveUrl', () => ({ resolveUrl: (path: string) => path }));

// Without the extension, tests get `files.web.ts`.
const { files }: typeof import('./files') = jest.requireActual('./files.ts');

interface Options {
  readonly signal: AbortSignal;
  onProgress(): void;
}

test('aborts an upload that makes no progress, but not a slow one', async () => {
  jest.useFakeTimers();
  const upload = (_url: string, { signal, onProgress }: Options) =>
    new Promise((_, reject) => {
      signal.addEventListener('abort', () => reject(new Error('aborted')));
      setTimeout(onProgress, 14_000);
      setTimeout(onProgress, 28_000);
    });
  jest.mocked(File).mockImplementation(() => ({ upload }) as unknown as File);
  const start = Date.now();
  const outcome = files
    .upload('/app/log.zip', 'https://storage.example/log.zip', {})
    .catch((error: Error) => [error.message, Date.now() - start]);
  await jest.runAllTimersAsync();
  // 15 seconds after the last progress.
  expect(await outcome).toEqual(['aborted', 43_000]);
  jest.useRealTimers();
});
