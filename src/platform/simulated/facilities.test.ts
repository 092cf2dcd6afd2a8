import { uploadToken } from '@simulator/net/uploads';
import { simulatedWorld } from '@simulator/testing';
import { addAppStateListener } from '../appState';
import { addBackKeyListener } from '../backKey';
import { fetchConnectivity } from '../connectivity';
import { files, folders } from '../files';
import { SystemModule } from '../native/SystemModule';
import { uploadObject } from '../objectStorage';

const app = simulatedWorld();

test('the back key asks the last handler first; when none takes it, the phone leaves the app', async () => {
  const asked: string[] = [];
  const handler = (name: string, takes: boolean) => () => asked.push(name) > 0 && takes;
  const stops = [
    addBackKeyListener(handler('screen', false)),
    addBackKeyListener(handler('pop-up', true)),
  ];

  app.world.phone.emit('BackKey', 'press');
  // Any answer comes after the key.
  await fetchConnectivity();
  expect(asked).toEqual(['pop-up']);

  const left = new Promise((resolve) => {
    stops.push(addAppStateListener(resolve));
  });
  stops[1]?.();
  app.world.phone.emit('BackKey', 'press');
  expect(await left).toBe('background');
  expect(asked).toEqual(['pop-up', 'screen']);
  for (const stop of stops) {
    stop();
  }
});

test('object storage takes a file of the phone with the token for it, and with no other', async () => {
  const { filePath } = await SystemModule.saveFileV2('cafe', 'a.bin', folders.caches);
  const token = uploadToken(app.world, 'avatars', 'me 1.jpg');

  await uploadObject(token, filePath);
  await files.download(token.url, `${folders.documents}/back.bin`);
  expect(await files.readBase64(`${folders.documents}/back.bin`)).toBe('yv4=');
  await expect(uploadObject({ ...token, objectName: 'avatars/other' }, filePath)).rejects.toThrow(
    '403',
  );
});
