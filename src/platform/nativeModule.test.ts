// In tests, Babel replaces `react-native` with `react-native-web`, which has no `TurboModuleRegistry`.
jest.mock('react-native-web/dist/index', () => ({ TurboModuleRegistry: { get: () => null } }));

// Without the extension, tests get `nativeModule.web.ts`.
const { nativeModule }: typeof import('./nativeModule') = jest.requireActual('./nativeModule.ts');

test('lets the app start without native modules in development, but not in a release', async () => {
  const missingModule = nativeModule<{
    Log_I(line: string): Promise<void>;
    vibrate(): Promise<void>;
  }>('M');
  const info = jest.spyOn(console, 'info').mockReturnValue();
  await missingModule.Log_I('a line');
  expect(info).toHaveBeenCalledWith('a line');
  // The app adds listeners when it starts.
  expect(missingModule.addListener).not.toThrow();
  await expect(missingModule.vibrate()).rejects.toThrow('no native module M');
  jest.replaceProperty(globalThis as { __DEV__?: boolean }, '__DEV__', false);
  expect(missingModule.addListener).toThrow('no native module M');
  await expect(missingModule.Log_I('a line')).rejects.toThrow('no native module M');
});
