/*
 * Maps the numbers of commands that don't depend on a particular page to their handlers. A handler
 * receives the message and its host, checks the unvalidated `data` with `stringOrUndefined` or
 * `fieldsOf`, calls the app's services and answers through `answerPage`. Some commands get no
 * answer, and an error that a handler doesn't catch reaches the page as `FAILED`. The table can
 * refer to functions further down because function declarations are hoisted.
 */
import { appWide } from '@orsel/appwide/AppWideController';
import { requestLocationPermission } from '@orsel/cloud/permissions/PermissionUtils';
import { cards } from '@orsel/devices/CardController';
import { webPages } from '@orsel/foundation/constants/webPages';
import { Log_W } from '@orsel/foundation/log/Log';
import { ManagePwdUtils } from '@orsel/foundation/session/ManagePwdUtils';
import { stringOrUndefined } from '@orsel/foundation/utils/parseJsonObject';
import { generalLocks } from '@orsel/generallock/GeneralLocalManagerController';
import { strings } from '@orsel/i18n/strings';
import { fieldsOf, type H5Message } from './H5Message';
import { FAILED, type PageCommands, type PageHost } from './PageCommand';

const { H5_MESSAGE_CMD: cmd } = webPages;

/**
 * Looked up for each command rather than once when the module loads.
 */
const passwords = () => ManagePwdUtils.getInstance();

/** Commands that all pages can use. */
export const sharedCommands: PageCommands = {
  [cmd.H5_TO_MINI_APP_EXIT_APP]: (_, { pageView }) => pageView.goBack(),
  // The phone doesn't vibrate, but the page expects an answer.
  [cmd.H5_TO_MINI_APP_VIBRATE]: (message, page) => page.answerPage(message, 'ok'),

  // The phone
  [cmd.H5_TO_MINI_APP_OPEN_WEBVIEW]: ({ data }) => openBrowser(stringOrUndefined(data)),
  [cmd.H5_TO_MINI_APP_OPEN_SYSTEM_SHARE]: share,
  // The names are misleading: "enable" blocks screenshots.
  [cmd.H5_TO_MINI_APP_ENABLE_SCREEN_SHOT]: (_, page) => page.setCaptureForbidden(true),
  [cmd.H5_TO_MINI_APP_DISABLE_SCREEN_SHOT]: (_, page) => page.setCaptureForbidden(false),
  [cmd.H5_TO_MINI_APP_GET_LOCATION]: sendLocation,
  [cmd.H5_TO_MINI_APP_OPEN_SMS]: refuseWithoutData,
  [cmd.H5_TO_MINI_APP_WECHAT_SHARE]: refuseWithoutData,
  [cmd.H5_TO_MINI_APP_CHECK_PERMISSION]: refuseWithoutData,
  [cmd.H5_TO_MINI_APP_REQUEST_PERMISSION]: refuseWithoutData,

  // Requests to the cloud, and signatures
  [cmd.H5_TO_MINI_APP_HTTPS_REQUEST]: forwardRequest,
  [cmd.H5_TO_MINI_APP_SIGN]: sign,
  [cmd.H5_TO_MINI_APP_VERIFY_SERVER_SIGN]: verifyServerSign,

  // Management passwords that the user has typed
  [cmd.H5_TO_MINI_APP_GET_PWD_FREE_ENABLE]: async (message, page) =>
    page.answerPage(message, await passwords().getPwdFreeEnable()),
  // `parseH5Message` turns null into undefined, so the default restores the null here.
  [cmd.H5_TO_MINI_APP_SET_PWD_FREE_ENABLE]: ({ data = null }) => passwords().setPwdFreeEnable(data),
  // Without a text as device ID, the lookup uses an empty ID, and the page still gets an answer.
  [cmd.H5_TO_MINI_APP_GET_PWD]: (message, page) =>
    page.answerPage(message, passwords().getManagePwd(stringOrUndefined(message.data) ?? '')),
  // Stores the password only if both fields are texts. Otherwise the command is ignored, and the
  // page isn't told in either case.
  [cmd.H5_TO_MINI_APP_SET_PWD]: ({ data }) => {
    const { deviceId, managePwd } = fieldsOf(data);
    if (typeof deviceId === 'string' && typeof managePwd === 'string') {
      passwords().setManagePwdData(deviceId, managePwd);
    }
  },
  [cmd.H5_TO_MINI_APP_GET_CACHE_PWD_ENABLE]: (message, page) =>
    page.answerPage(message, passwords().getCachePwdEnable()),
};

/**
 * Missing or non-text data arrives as undefined and becomes '', which fails the check below, so
 * nothing opens.
 */
function openBrowser(url = '') {
  // Other schemes could open other apps and trigger actions in them.
  if (/^https?:\/\//i.test(url)) {
    cards().openBrowser(url);
  }
}

/**
 * Without data there is neither a share dialog nor an answer. The 'ok' only means that the request
 * was passed on: it is sent without waiting for the user's choice.
 */
function share(message: H5Message, page: PageHost) {
  if (message.data !== undefined) {
    const { type, message: text } = fieldsOf(message.data);
    generalLocks().shareToSystem({
      type: stringOrUndefined(type) ?? '',
      message: stringOrUndefined(text) ?? '',
    });
    page.answerPage(message, 'ok');
  }
}

/**
 * For commands that the app doesn't support, apart from `H5_TO_MINI_APP_OPEN_SMS` in `tempPasswordCommands`.
 * Answers with an error if the page has sent no data, otherwise not at all.
 */
function refuseWithoutData(message: H5Message, page: PageHost) {
  if (message.data === undefined) {
    page.answerPage(message, strings('common.requestParamErrorPopContent'), FAILED);
  }
}

/**
 * A refused permission is thrown so that it takes the same path as a failed position request: one
 * log entry and one answer with `FAILED`.
 */
async function sendLocation(message: H5Message, page: PageHost) {
  try {
    if (!(await requestLocationPermission())) {
      throw new Error(strings('common.getLocationPermissionContent'));
    }
    page.answerPage(message, await appWide().getCurrentLocation());
  } catch (error) {
    Log_W('The position for a web page could not be determined', error);
    // False for a thrown value that isn't an `Error`, and '' for an error without text. Both lead
    // to the fallback below.
    const reason = error instanceof Error && error.message;
    page.answerPage(message, { message: reason || 'Location not available' }, FAILED);
  }
}

/** `result` is the response or, if the request fails, the error. Both have a `status`. */
async function forwardRequest(message: H5Message, page: PageHost) {
  if (message.data === undefined) {
    return;
  }
  // This `requestId` is the one inside the data. The command isn't in `commandsWithRequestId`, so
  // the page can only tell parallel requests apart by the ID returned with the result. Header
  // values are converted to text: `{ n: 3 }` is sent as `{ n: '3' }`.
  const { url, method, formData, headers, requestId } = fieldsOf(message.data);
  const result = await generalLocks().SSLRequest({
    url: stringOrUndefined(url) ?? '',
    method: stringOrUndefined(method) ?? '',
    formData,
    headers: Object.fromEntries(
      Object.entries(fieldsOf(headers)).map(([name, value]) => [name, String(value)]),
    ),
  });
  page.answerPage(message, { requestId, result });
}

async function sign(message: H5Message, page: PageHost) {
  const { signPlainData, type } = fieldsOf(message.data);
  // Stays false without calling the signer if there is no text to sign. An empty signature counts
  // as a failure too.
  const signature =
    typeof signPlainData === 'string' &&
    (await generalLocks().getSignData({ signPlainData, type: Number(type) }));
  if (signature) {
    page.answerPage(message, { sign: signature, type });
  } else {
    page.answerPage(message, 'sign error', FAILED);
  }
}

async function verifyServerSign(message: H5Message, page: PageHost) {
  const { sign: signature, keyId, pubKey } = fieldsOf(message.data);
  // The signature is checked against the key ID directly followed by the public key: 'k1' and 'AB'
  // give 'k1AB'. A negative result is still a successful answer, with the outcome in `pass`.
  const data = `${keyId}${pubKey}`;
  const pass = await generalLocks().verifyServerSign(stringOrUndefined(signature) ?? '', data);
  page.answerPage(message, { pass });
}
