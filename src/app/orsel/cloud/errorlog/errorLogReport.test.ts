/*
 * Tests the log upload from the request to the stored archive, in a simulated cloud. The tests
 * cover a direct report, one triggered by a failed sign-in, and a platform that is down. The
 * uploaded file is downloaded again and unpacked, so its content is checked and not just its URL.
 */
import { gunzipSync } from 'node:zlib';
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { Log } from '@orsel/foundation/log/Log';
import { unwrap } from '@orsel/testing/unwrap';
import { files } from '@platform/files';
import { faults } from '@simulator/cloud/Faults';
import { simulatedWorld } from '@simulator/testing';
import { accounts } from '../account/AccountController';
import { reportErrorLogMethod } from './errorLogReport';

const simulated = simulatedWorld();

test('uploads the log, and deletes the archive from the phone', async () => {
  Log('the door creaked');
  const url = await reportErrorLogMethod();
  // Waits until the log has arrived at the platform.
  expect(await simulated.world.events.next('world')).toMatchObject({ url });
  // The upload has to remove the folder too, not only the archive in it.
  expect(await files.exists('/app/private/logs')).toBe(false);

  await files.download(url, '/app/caches/log');
  const archive = Buffer.from(await files.readBase64('/app/caches/log'), 'base64');
  expect(gunzipSync(archive).toString()).toContain('the door creaked');
});

test('uploads the log after an unexpected sign-in error', async () => {
  const { world } = simulated;
  // A server error counts as unexpected, so it passes the filter in `reportErrorLog` and starts an
  // upload.
  faults(world).set('AUTHENTICATE_LOGIN', { status: errorCodes.ERROR_HTTP_500 });
  const controller = accounts();
  await unwrap(controller.getVerifyCode('13800000001', '86'));
  const { code = '' } = await world.events.next('sms');
  const login = unwrap(controller.login('13800000001', code, '86'));
  await expect(login).rejects.toMatchObject({ code: errorCodes.ERROR_HTTP_500 });
  // Waits until the log has arrived at the platform.
  await world.events.next('world');
});

test('creates no archive while the platform is down', async () => {
  // The time stamp is the first request of a report, so its failure stops everything that follows,
  // including the creation of the archive.
  faults(simulated.world).set('GET_NET_TIME_STAMP', { status: errorCodes.ERROR_HTTP_503 });
  await expect(reportErrorLogMethod()).rejects.toMatchObject({ code: errorCodes.ERROR_HTTP_503 });
  expect(await files.exists('/app/private/logs')).toBe(false);
});
