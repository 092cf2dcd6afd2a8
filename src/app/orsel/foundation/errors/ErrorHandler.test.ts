import { en } from '@orsel/i18n/en';
import { setLanguage } from '@orsel/i18n/strings';
import { DomainType } from '../constants/DomainType';
import { ApiException } from './ApiException';
import { BaseException } from './BaseException';
import { BLEException } from './BLEException';
import { DAOException } from './DAOException';
import { errorHandlerInstance } from './ErrorHandler';
import { SocketTimeoutException } from './SocketTimeoutException';

const texts = en.errorMessage;
const { DELETE_LOCK, ENABLE_KEY, CHECK_LOCK_VERSION, ACCOUNT_CONTROL_LOGIN } = DomainType;
const pollUnlockTask = DomainType.GENERAL_LOCK_LOCAL_GET_CURRENT_REMOTE_UNLOCK_TASK;
const typeWithoutMessage = DomainType.ACCOUNT_IS_LOGIN;

const noNetwork = new TypeError('Network request failed');
const timeOut = new SocketTimeoutException(BaseException.SOCKET_TIMEOUT_ERROR, 'timeout');
const apiError = (name: keyof typeof BaseException, message?: string) =>
  new ApiException(Number(BaseException[name]), message);

beforeAll(() => setLanguage('en'));

// Case, error, expected code, expected message
test.each([
  ['a missing network', noNetwork, BaseException.SOCKET_ERROR, texts.networkError],
  ['a timeout', timeOut, BaseException.SOCKET_TIMEOUT_ERROR, texts.netTimeout],
  ['a missing page', new ApiException(404, 'POST API EXCEPTION'), 404, texts.serverResourceNotFind],
  ['a code in text form', new ApiException('404'), 404, texts.serverResourceNotFind],
  [
    // The cloud sends the same code whenever the user has no access to a device.
    'a removed device',
    apiError('ERROR_HTTP_USER_NOT_AUTH'),
    BaseException.ERROR_HTTP_USER_NOT_AUTH,
    en.customThemeInfoPage.themeDeviceNotExistTitle,
  ],
])('shows the message for the error code: %s', (_, failure, code, displayMessage) => {
  const exception = errorHandlerInstance._handleError(DELETE_LOCK, failure);
  expect(exception).toMatchObject({ requestType: DELETE_LOCK, code, displayMessage });
});

const nativeError = new BLEException('3248', 'native');
const storageError = new DAOException(BaseException.DAO_ERROR, 'x.y');
// Case, operation, error, expected code, expected message
test.each([
  ['deleting a lock, native error', DELETE_LOCK, nativeError, 3248, texts.ERROR_DELETE_LOCK_ERROR],
  [
    'deleting a lock, bug in the app',
    DELETE_LOCK,
    new TypeError('x is undefined'),
    undefined,
    texts.ERROR_DELETE_LOCK_ERROR,
  ],
  [
    'deleting a lock, unknown error',
    DELETE_LOCK,
    undefined,
    undefined,
    texts.ERROR_DELETE_LOCK_ERROR,
  ],
  ['enabling a key', ENABLE_KEY, undefined, undefined, texts.ERROR_ENABLE_KEY_ERROR],
  [
    'checking the firmware version of a lock',
    CHECK_LOCK_VERSION,
    undefined,
    undefined,
    texts.ERROR_GET_LOCK_VERSION_INFO_ERROR,
  ],
  ['an operation without a message', typeWithoutMessage, storageError, BaseException.DAO_ERROR, ''],
])(
  'if the error code has no message, shows the message for the operation: %s',
  (_, requestType, failure, code, displayMessage) => {
    const exception = errorHandlerInstance._handleError(requestType, failure);
    expect(exception).toMatchObject({ requestType, code, displayMessage });
  },
);

test('hides timeouts of background polling, and shows its other errors', () => {
  const messageFor = (failure: Error) =>
    errorHandlerInstance._handleError(pollUnlockTask, failure).displayMessage;
  expect([messageFor(timeOut), messageFor(noNetwork)]).toEqual(['', texts.networkError]);
});

test.each([
  // The sign-in screen creates this message itself.
  ['the account is blocked', 'ERR_HTTP_SERVER_LOGIN_FAIL_LOCK', ''],
  ['the SMS code has expired', 'ERROR_HTTP_SMS_BIND_PHONE_CODE_EXPIRE', texts.smsError],
  ['the server has failed', 'ERROR_HTTP_500', texts.serverApiError],
  ['the cloud sends a message for the user', 'ERROR_HTTP_SEND_NOTIFY', 'words of the cloud'],
  ['the error has no message of its own', 'ERR_DEVICE_NOT_ACTIVATED', texts.loginError],
] as const)('shows the right message after a failed sign-in if %s', (_, name, message) => {
  const failure = apiError(name, 'words of the cloud');
  const exception = errorHandlerInstance._handleError(ACCOUNT_CONTROL_LOGIN, failure);
  expect(exception.getDisplayMessage()).toBe(message);
});

test('keeps the data of a rejected request', () => {
  const failure = new ApiException(BaseException.ERR_HTTP_SERVER_LOGIN_FAIL_ALERT, undefined, {
    failCount: 2,
  });
  const exception = errorHandlerInstance._handleError(ACCOUNT_CONTROL_LOGIN, failure);
  expect(exception.getData()).toEqual({ failCount: 2 });
});

test.each([
  ['reports an unexpected error during sign-in', ACCOUNT_CONTROL_LOGIN, 'ERROR_HTTP_500', true],
  [
    'does not report an expected error during sign-in',
    ACCOUNT_CONTROL_LOGIN,
    'ERROR_HTTP_400',
    false,
  ],
  ['does not report errors of other operations', DELETE_LOCK, 'ERROR_HTTP_500', false],
] as const)('%s', (_, requestType, name, isReported) => {
  const exception = errorHandlerInstance._handleError(requestType, apiError(name));
  // True for errors that are not reported.
  expect(errorHandlerInstance.filterOtherException(exception)).toBe(!isReported);
});
