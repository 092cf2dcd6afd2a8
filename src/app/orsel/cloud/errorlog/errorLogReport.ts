/*
 * Collects the app's logs in an archive, uploads it to object storage and registers its URL with
 * the cloud. The steps run strictly in sequence, because each needs a result of an earlier one:
 * the archive gives the file name for the upload token, and the token gives the URL to register. A
 * direct report passes failures on to its caller, whereas the report after a sign-in error only
 * logs them.
 */
import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';
import { configs } from '@orsel/foundation/environment';
import type { BaseException } from '@orsel/foundation/errors/BaseException';
import { errorHandlerInstance } from '@orsel/foundation/errors/ErrorHandler';
import { Log, Log_W } from '@orsel/foundation/log/Log';
import { Config } from '@orsel/foundation/session/Config';
import { settings } from '@orsel/foundation/settings';
import { device } from '@platform/device';
import { type ErrorLogFile, SystemModule } from '@platform/native/SystemModule';
import { uploadObject } from '@platform/objectStorage';
import { syncServerTime } from '@platform/serverTime';
import { OrselAPI } from '../api/OrselAPI';
import { withCheckValue } from '../keys/checkValue';

/** Uploads an archive of the app's log files, and returns its URL. */
export async function reportErrorLogMethod(): Promise<string> {
  // Without a network, this request fails before an archive is created.
  syncServerTime((await OrselAPI.GET_NET_TIME_STAMP()).data);
  const archive = await createArchive();
  Log('reportErrorLog zipFile : ', archive);
  // The checksum joins the values in the order written here, so `fileName` must stay before
  // `stmp`.
  const { data: token } = await OrselAPI.GET_UPLOAD_LOG_OSS_TOKEN(
    await withCheckValue({ fileName: archive.fileName, stmp: Date.now() }),
  );
  await uploadObject(token, archive.filePath);
  await submitLogInfo(token.url);
  // Comes last, so the local copy exists until both the upload and the registration have
  // succeeded.
  await SystemModule.deleteFile(archive.deletePath);
  return token.url;
}

function createArchive(): Promise<ErrorLogFile> {
  // The account matters on iOS only; other systems use the general archive even for testers.
  const isTester = settings.testAccounts.includes(Config.getInstance().getAccount());
  return device.os === 'ios' && isTester
    ? SystemModule.createErrorLogFileTestAccount()
    : SystemModule.createErrorLogFile();
}

async function submitLogInfo(url: string): Promise<void> {
  // Sent as JSON text, because `withCheckValue` accepts only strings and numbers as field values.
  const deviceInfo = JSON.stringify({
    platform: CONSTANT.PLATFORM[device.os],
    appVersion: device.appVersion,
    sysVersion: device.systemVersion,
    phoneProduct: device.productName,
    net: 'net', // always this value
  });
  const deviceId = await SystemModule.getDeviceId();
  await OrselAPI.SUBMIT_UPLOAD_LOG_INFO(
    await withCheckValue({ deviceId, deviceInfo, stmp: Date.now(), url, env: configs.env }),
  );
}

/** Uploads the log after an unexpected sign-in error. */
export async function reportErrorLog(exception?: BaseException): Promise<void> {
  Log('reportErrorLog baseException : ', exception);
  if (!exception) {
    return;
  }
  // True means that the error handler already expects this kind of exception, so no log is
  // uploaded for it.
  const isExpected = errorHandlerInstance.filterOtherException(exception);
  Log(`reportErrorLog filterException ${isExpected}! `);
  if (isExpected) {
    return;
  }
  // A failed upload must not replace the sign-in error that the caller is dealing with, so it ends
  // here.
  try {
    await reportErrorLogMethod();
  } catch (error) {
    Log_W('reportErrorLog baseException : ', exception, ', e : ', error);
  }
}
