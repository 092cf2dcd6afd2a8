import { createTokenForNewFile } from '@simulator/net/uploads';
import { simulatedWorld } from '@simulator/testing';
import { addAppStateListener } from '../appState';
import { addBackKeyListener } from '../backKey';
import { fetchConnectivity } from '../connectivity';
import { files, folders } from '../files';
import { SystemModule } from '../native/SystemModule';
import { uploadObject } from '../objectStorage';

const app = simulatedWorld();

test('calls the newest back button handler first and leaves the app if no handler returns true', async () => {
  const called: string[] = [];
  const handler = (name: string, isHandled: boolean) => () => {
    called.push(name);
    return isHandled;
  };
  const unsubscribes = [
    addBackKeyListener(handler('screen', false)),
    addBackKeyListener(handler('pop-up', true)),
  ];

  app.world.phone.emit('BackKey', 'press');
  // Waits until the app has handled the event: it arrives before the response to this later call.
  await fetchConnectivity();
  expect(called).toEqual(['pop-up']);

  const nextState = new Promise((resolve) => {
    unsubscribes.push(addAppStateListener(resolve));
  });
  unsubscribes[1]?.();
  app.world.phone.emit('BackKey', 'press');
  expect(await nextState).toBe('background');
  expect(called).toEqual(['pop-up', 'screen']);
  for (const unsubscribe of unsubscribes) {
    unsubscribe();
  }
});

test('uploads a file under the name in its token, and under no other name', async () => {
  // Two bytes in hex, which are "yv4=" in Base64.
  const { filePath } = await SystemModule.saveFileV2('cafe', 'a.bin', folders.caches);
  const token = createTokenForNewFile(app.world, 'avatars', 'me 1.jpg');

  await uploadObject(token, filePath);
  await files.download(token.url, `${folders.documents}/back.bin`);
  expect(await files.readBase64(`${folders.documents}/back.bin`)).toBe('yv4=');
  await expect(uploadObject({ ...token, objectName: 'avatars/other' }, filePath)).rejects.toThrow(
    '403',
  );
});
