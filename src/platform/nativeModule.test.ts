jest.mock('react-native-web/dist/index', () => ({ TurboModuleRegistry: { get: () => null } }));

const { nativeModule }: typeof import('./nativeModule') = jest.requireActual('./nativeModule.ts');

test('without its native part the app can be developed, not released', async () => {
  const phone = nativeModule<{ Log_I(line: string): Promise<void>; vibrate(): Promise<void> }>('M');
  const info = jest.spyOn(console, 'info').mockReturnValue();
  await phone.Log_I('a line');
  expect(info).toHaveBeenCalledWith('a line');
  expect(phone.addListener).not.toThrow();
  await expect(phone.vibrate()).rejects.toThrow('no native module M');
  jest.replaceProperty(globalThis as { __DEV__?: boolean }, '__DEV__', false);
  expect(phone.addListener).toThrow('no native module M');
  await expect(phone.Log_I('a line')).rejects.toThrow('no native module M');
});
