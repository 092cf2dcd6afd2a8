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

/** The `retCode` by which these pages know that a password could not be had. */
const NO_PASSWORD = 1;

/** Making a lock's temporary passwords, finding them again, taking them back, passing them on. */
export function tempPasswordCommands(store: WebPageStore): PageCommands {
  const answer = (
    ask: (lock: CardDeviceInfoModel, data: unknown) => Operation<unknown>,
    isWanted = async (_: CardDeviceInfoModel) => true,
  ) =>
    async function answerWith(message: H5Message) {
      const { lockInfo } = store;
      const refuse = () => store.answerPage(message, undefined, NO_PASSWORD);
      return lockInfo && (await isWanted(lockInfo))
        ? store.request(ask(lockInfo, message.data), {
            onSuccess: (data) => store.answerPage(message, data),
            onFailure: refuse,
          })
        : refuse();
    };
  return {
    [cmd.H5_TO_MINI_APP_CREATE_TEMP_PWD]: answer(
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
    [cmd.H5_TO_MINI_APP_OPEN_COMPLETE_TEMP_PWD]: answer((lock, data) => {
      const { managerPwd, counter, randomB, duration, extend } = fieldsOf(data);
      const recipe = {
        managerPwd: stringOrUndefined(managerPwd) ?? '',
        counter: Number(counter),
        randomB: Number(randomB),
        duration: Number(duration),
        extend: Number(extend),
      };
      return generalLocks().h5OpenCompletePassword(recipe, lock);
    }),
    [cmd.H5_TO_MINI_APP_REVOKE_TEMP_PWD_SIGN]: answer((_, data) =>
      generalLocks().h5GetRevokePasswordSign(stringOrUndefined(data) ?? ''),
    ),
    [cmd.H5_TO_MINI_APP_OPEN_SMS]({ data }) {
      const text = stringOrUndefined(fieldsOf(data).message);
      return text && store.request(appWide().openSms(text));
    },
  };
}
