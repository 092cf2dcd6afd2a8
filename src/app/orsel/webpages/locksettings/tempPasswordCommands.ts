import { appWide } from '@orsel/appwide/AppWideController';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { webPages } from '@orsel/foundation/constants/webPages';
import type { Operation } from '@orsel/foundation/results/Outcome';
import { stringOrUndefined } from '@orsel/foundation/utils/parseJsonObject';
import { confirmLockTimeZone } from '@orsel/framework/lock/confirmLockTimeZone';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { pickerData } from '@orsel/lockfamilies/temppwd/pickerData';
import { fieldsOf, type H5Message } from '../bridge/H5Message';
import type { PageCommands } from '../bridge/PageCommand';
import type { WebPageStore } from '../WebPageStore';

const { H5_MESSAGE_CMD: cmd } = webPages;

/** These commands fail with this `retCode`, all others with `FAILED`. */
const COMMAND_FAILED = 1;

/** Commands of web pages to create, reveal, revoke and share a lock's temporary passwords. */
export function tempPasswordCommands(store: WebPageStore): PageCommands {
  const command = (
    run: (lock: CardDeviceInfoModel, data: unknown) => Operation<unknown>,
    shouldRun = async (_: CardDeviceInfoModel) => true,
  ) =>
    async function answerWith(message: H5Message) {
      const { lockInfo } = store;
      const reject = () => store.answerPage(message, undefined, COMMAND_FAILED);
      return lockInfo && (await shouldRun(lockInfo))
        ? store.request(run(lockInfo, message.data), {
            onSuccess: (data) => store.answerPage(message, data),
            onFailure: reject,
          })
        : reject();
    };
  return {
    [cmd.H5_TO_MINI_APP_CREATE_TEMP_PWD]: command(
      (lock, data) => {
        const { managePwd, validDateStr, duration, oneTime } = fieldsOf(data);
        return generalLocks().h5GenerateOTPPwd(
          lock,
          stringOrUndefined(managePwd) ?? '',
          stringOrUndefined(validDateStr) ?? '',
          pickerData.getTempDuration(stringOrUndefined(duration) ?? ''),
          Number(oneTime) === 1 ? 1 : 0,
        );
      },
      ({ lockSn }) => confirmLockTimeZone(store.pageView, lockSn),
    ),
    [cmd.H5_TO_MINI_APP_OPEN_COMPLETE_TEMP_PWD]: command((lock, data) => {
      const { managerPwd, counter, randomB, duration, extend } = fieldsOf(data);
      const passwordParams = {
        managerPwd: stringOrUndefined(managerPwd) ?? '',
        counter: Number(counter),
        randomB: Number(randomB),
        duration: Number(duration),
        extend: Number(extend),
      };
      return generalLocks().h5OpenCompletePassword(passwordParams, lock);
    }),
    [cmd.H5_TO_MINI_APP_REVOKE_TEMP_PWD_SIGN]: command((_, data) =>
      generalLocks().h5GetRevokePasswordSign(stringOrUndefined(data) ?? ''),
    ),
    [cmd.H5_TO_MINI_APP_OPEN_SMS]({ data }) {
      const text = stringOrUndefined(fieldsOf(data).message);
      return text && store.request(appWide().openSms(text));
    },
  };
}
