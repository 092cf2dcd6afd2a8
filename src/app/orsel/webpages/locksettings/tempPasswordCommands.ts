/*
 * Turns messages from web pages into temporary password operations and sends the outcome back.
 * Three of the commands share a wrapper that takes the lock from the store, runs an optional
 * check, starts the operation through `store.request`, and answers with its data or
 * `COMMAND_FAILED`. Opening a text message bypasses the wrapper, since it needs no lock.
 */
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

const {
  H5_TO_MINI_APP_CREATE_TEMP_PWD: CREATE_PASSWORD,
  H5_TO_MINI_APP_OPEN_COMPLETE_TEMP_PWD: REVEAL_PASSWORD,
  H5_TO_MINI_APP_REVOKE_TEMP_PWD_SIGN: SIGN_REVOCATION,
  H5_TO_MINI_APP_OPEN_SMS: OPEN_SMS,
} = webPages.H5_MESSAGE_CMD;

/** `retCode` after a failure, instead of `FAILED`. */
const COMMAND_FAILED = 1;

/**
 * Lets a missing field reach the lock operations as an empty string rather than `undefined`.
 */
const toText = (field: unknown) => stringOrUndefined(field) ?? '';

/** Commands that web pages with temporary passwords send to the app. */
export function tempPasswordCommands(store: WebPageStore): PageCommands {
  const command =
    (
      run: (lock: CardDeviceInfoModel, data: unknown) => Operation<unknown>,
      shouldRun = async (_: CardDeviceInfoModel) => true,
    ) =>
    async (message: H5Message) => {
      // Read again for each message, not once when the commands are built.
      const { lockInfo } = store;
      const reject = () => store.answerPage(message, undefined, COMMAND_FAILED);
      // Without a lock, `||` stops before `shouldRun`, so the check can rely on having one.
      if (!lockInfo || !(await shouldRun(lockInfo))) {
        reject();
        return;
      }
      await store.request(run(lockInfo, message.data), {
        onSuccess: (data) => store.answerPage(message, data),
        onFailure: reject,
      });
    };
  return {
    [CREATE_PASSWORD]: command(
      (lock, data) => {
        // The field is `managePwd` here but `managerPwd` in the command that reveals a password.
        // Renaming one to match the other would lose the password.
        const { managePwd: lockPassword, validDateStr, duration, oneTime } = fieldsOf(data);
        // `oneTime` may be a number or text: 1 and "1" both give 1, while anything else, including
        // a missing field, gives 0.
        return generalLocks().h5GenerateOTPPwd(
          lock,
          toText(lockPassword),
          toText(validDateStr),
          pickerData.getTempDuration(toText(duration)),
          Number(oneTime) === 1 ? 1 : 0,
        );
      },
      ({ lockSn }) => confirmLockTimeZone(store.pageView, lockSn),
    ),
    [REVEAL_PASSWORD]: command((lock, data) => {
      const { managerPwd: lockPassword, counter, randomB, duration, extend } = fieldsOf(data);
      const passwordParams = {
        managerPwd: toText(lockPassword),
        counter: Number(counter),
        randomB: Number(randomB),
        duration: Number(duration),
        extend: Number(extend),
      };
      return generalLocks().h5OpenCompletePassword(passwordParams, lock);
    }),
    [SIGN_REVOCATION]: command((_, data) => generalLocks().h5GetRevokePasswordSign(toText(data))),
    [OPEN_SMS]({ data }) {
      const text = stringOrUndefined(fieldsOf(data).message);
      // Without text nothing is opened, and the empty value itself is returned.
      return text && store.request(appWide().openSms(text));
    },
  };
}
