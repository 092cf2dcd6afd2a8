import { D1_API } from '@orsel/cloud/api/D1_API';
import { SystemManager } from '@orsel/cloud/bridges/SystemManager';
import { reportErrorLogMethod } from '@orsel/cloud/errorlog/errorLogReport';
import { JPushMessageManager } from '@orsel/cloud/push/JPushMessageManager';
import { Log, Log_W } from '@orsel/foundation/log/Log';
import { Config } from '@orsel/foundation/session/Config';
import { device } from '@platform/device';

/** Sends the user's message, with the app's log if the user agrees. */
export async function feedback(content: string, withLog: boolean): Promise<void> {
  const config = Config.getInstance();
  // Another user may sign in while the log is being uploaded.
  const phoneNumber = config.getAccount();
  const session = config.getSessionId();
  const logUrl = withLog ? await reportErrorLogMethod() : undefined;
  const message = {
    phoneNumber,
    logUrl,
    content,
    platform: config.getPlatform(),
    mobileModel: await new SystemManager().getProducer(),
    systemVersion: device.systemVersion,
    registrationId: await new JPushMessageManager().getRegistrationID(),
    appVersion: device.appVersion,
  };
  await D1_API.APP_FEEDBACK(message, session);
}

/** Sends the log without asking. Only used for the accounts of app store reviewers. */
export async function testAccountUploadErrorLog(): Promise<void> {
  try {
    Log('testAccountUploadErrorLog  url -> ', await reportErrorLogMethod());
  } catch (error) {
    Log_W("A tester's log could not be uploaded", error);
  }
}
