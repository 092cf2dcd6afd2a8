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

test.each([
  // Message for the error code
  [DELETE_LOCK, noNetwork, BaseException.SOCKET_ERROR, texts.networkError],
  [DELETE_LOCK, new ApiException(404, 'POST API EXCEPTION'), 404, texts.serverResourceNotFind],
  [DELETE_LOCK, new ApiException('404'), 404, texts.serverResourceNotFind],
  [DELETE_LOCK, timeOut, BaseException.SOCKET_TIMEOUT_ERROR, texts.netTimeout],
  // Polling in the background shows no timeouts.
  [pollUnlockTask, timeOut, BaseException.SOCKET_TIMEOUT_ERROR, ''],
  [pollUnlockTask, noNetwork, BaseException.SOCKET_ERROR, texts.networkError],
  [
    DELETE_LOCK,
    apiError('ERROR_HTTP_USER_NOT_AUTH'),
    BaseException.ERROR_HTTP_USER_NOT_AUTH,
    en.customThemeInfoPage.themeDeviceNotExistTitle,
  ],
  // Message for the operation
  [DELETE_LOCK, new BLEException('3248', 'native'), 3248, texts.ERROR_DELETE_LOCK_ERROR],
  [DELETE_LOCK, new TypeError('x is undefined'), undefined, texts.ERROR_DELETE_LOCK_ERROR],
  [DELETE_LOCK, undefined, undefined, texts.ERROR_DELETE_LOCK_ERROR],
  [ENABLE_KEY, undefined, undefined, texts.ERROR_ENABLE_KEY_ERROR],
  [CHECK_LOCK_VERSION, undefined, undefined, texts.ERROR_GET_LOCK_VERSION_INFO_ERROR],
  [
    typeWithoutMessage,
    new DAOException(BaseException.DAO_ERROR, 'x.y'),
    BaseException.DAO_ERROR,
    '',
  ],
])('converts an error of operation %p: %p', (requestType, failure, code, message) => {
  const { displayMessage, ...exception } = errorHandlerInstance._handleError(requestType, failure);
  expect(exception).toMatchObject({ requestType, code });
  expect(displayMessage).toBe(message);
});

test.each([
  // The sign-in screen creates this message itself.
  ['ERR_HTTP_SERVER_LOGIN_FAIL_LOCK', ''],
  ['ERROR_HTTP_SMS_BIND_PHONE_CODE_EXPIRE', texts.smsError],
  ['ERROR_HTTP_500', texts.serverApiError],
  ['ERR_DEVICE_NOT_ACTIVATED', texts.loginError],
  ['ERROR_HTTP_SEND_NOTIFY', 'words of the cloud'],
] as const)('after a failed sign-in with %s, the message is %p', (name, message) => {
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
  [ACCOUNT_CONTROL_LOGIN, 'ERROR_HTTP_500', false],
  [ACCOUNT_CONTROL_LOGIN, 'ERROR_HTTP_400', true],
  [DELETE_LOCK, 'ERROR_HTTP_500', true],
] as const)('leaves operation %p with %s out of error reports: %p', (type, name, isLeftOut) => {
  const exception = errorHandlerInstance._handleError(type, apiError(name));
  expect(errorHandlerInstance.filterOtherException(exception)).toBe(isLeftOut);
});
