/*
 * Runs the key service client and the file manager against a simulated phone and cloud. The tests
 * check results as well as the shape of failures: which code or value a rejection carries, what
 * reaches the log and what remains on disk. They share one simulated world and one file manager.
 * Log checks have to flush first, because native log lines arrive later than the rejection they
 * belong to.
 */
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { DAOException } from '@orsel/foundation/errors/DAOException';
import { settings } from '@orsel/foundation/settings';
import { setCurrentUser } from '@orsel/testing/setCurrentUser';
import { files, folders } from '@platform/files';
import { PeripheralBleModule } from '@platform/native/PeripheralBleModule';
import { QEVModule } from '@platform/native/QEVModule';
import { simulatedWorld } from '@simulator/testing';
import { QEVManager } from '../keys/QEVManager';
import { AppFilePaths } from './AppFilePaths';
import { FileManager } from './FileManager';

const simulated = simulatedWorld();
const fileManager = new FileManager();
/**
 * Turns a rejection into a plain value, so that its fields can be checked. Success gives 'none',
 * which matches no expected failure, so a call that wrongly succeeds still fails its test.
 */
const catchError = (work: Promise<unknown>) =>
  work.then(
    () => 'none',
    (failure) => failure,
  );
/**
 * Reads the log at the moment of the call, so call it after `flushLog`.
 */
const warnings = () => simulated.world.phone.log.filter((line) => line.includes(' W ')).join('\n');
/** The phone processes all calls in order. So when this one returns, all earlier log lines have arrived. */
const flushLog = () => PeripheralBleModule.checkSecurityHardware();

test('decrypts only with the keys of the user, and rejects with an error code', async () => {
  const { world } = simulated;
  const phoneNumber = '13800000001';
  const user = world.signIn(world.account(phoneNumber));
  const { keyLabel = '', userPubKey = '' } = user;
  // `elsewhere`: the key is not on this phone.
  const othersKey = world.account('13800000002', { key: 'elsewhere' }).userKey?.label ?? '';
  await setCurrentUser(user);

  const keys = new QEVManager();
  const cipher = await keys.encryptDataWithPublicKey(userPubKey, 'yv4=');
  expect(await keys.decryptDataWithUserKey(cipher, keyLabel)).toBe('yv4=');

  // If the service answers with the code expected below, `callInSession` takes the session for
  // expired, opens a new one and asks again. The rejection then stems from the second answer.
  const error = await catchError(keys.decryptDataWithUserKey(cipher, othersKey));
  expect(error).toBeInstanceOf(DAOException);
  expect(error.code).toBe(errorCodes.DA_ERROR_CLOUD_REQ_FAILED);

  // Replaces one call. A plain Error has no native code, so the client falls back to
  // ERROR_QEV_ERROR, and its message names the operation instead of repeating 'gone'.
  jest.spyOn(QEVModule, 'signDataWithUserKey').mockRejectedValueOnce(new Error('gone'));
  const nativeError = await catchError(
    keys.signDataWithUserKey({ signData: 'a', userKeyLabel: keyLabel }),
  );
  expect(nativeError).toMatchObject({
    code: errorCodes.ERROR_QEV_ERROR,
    message: 'signDataWithUserKey is error',
  });
});

test('logs a native error without its message', async () => {
  // The path contains the word that must stay out of the log. The caller still receives the native
  // error unchanged, path included.
  const error = await catchError(fileManager.getFileContent('/app/secret'));
  expect(error.message).toContain('/app/secret');
  // Without this wait, the check that 'secret' is absent could pass simply because the line hasn't
  // arrived yet.
  await flushLog();
  expect(warnings()).toContain('FileModule getFileContent is error');
  expect(warnings()).not.toContain('secret');
});

test('downloads a file, and leaves none after an error', async () => {
  const path = `${folders.documents}/lock/a`;
  const url = (name: string) => `${settings.publicStorageUrl}/${name}`;
  expect(await fileManager.downloadFileV2(url('door-visitor.mp4'), path)).toBe(true);
  // This digest is in upper case, hence the conversion of the other one before they are compared.
  const digest = await fileManager.getFileMd5String(path);
  // The same file: this path is relative to the documents folder.
  expect(digest).toBe((await fileManager.getFileMd5Hash('/lock/a')).toUpperCase());

  // `downloadFileV2` rejects with false instead of an error.
  expect(await catchError(fileManager.downloadFileV2(url('none.mp4'), `${path}b`))).toBe(false);
  // A partial file left here would look like a finished download to code that only checks for
  // existence.
  expect(await files.exists(`${path}b`)).toBe(false);
});

test('clearing the cache removes only the working folders', async () => {
  const removedFolders = [
    AppFilePaths.GIFS_FILE_PATH,
    `${folders.documents}/audio`,
    folders.editedImages,
  ];
  // A folder with a similar name, and the parent of a removed folder.
  const keptFolders = [`${folders.documents}/audios`, `${folders.caches}/tmp`];
  // Creates the folders first, since a folder that never existed would also count as removed.
  for (const folder of [...removedFolders, ...keptFolders]) {
    await files.createFolder(folder);
  }
  await fileManager.cleanCacheFile();
  // Keeps the order of the two lists: three removed folders give false, then two kept ones give
  // true.
  const exists = [...removedFolders, ...keptFolders].map((folder) => files.exists(folder));
  expect(await Promise.all(exists)).toEqual([false, false, false, true, true]);
});
