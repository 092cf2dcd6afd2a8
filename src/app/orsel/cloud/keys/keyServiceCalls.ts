import { DAOException } from '@orsel/foundation/errors/DAOException';
import { nativeErrorCode } from '@orsel/foundation/errors/nativeErrorCode';
import { Log_W } from '@orsel/foundation/log/Log';
import { Config } from '@orsel/foundation/session/Config';
import { QEVModule, type QEVModuleContract, type QEVResponse } from '@platform/native/QEVModule';
import { withTimeout } from '../rest/retries';
import { currentPhoneNumber, initQEV } from './keyService';

type Service = QEVModuleContract;

/** The parameters after the session ID. */
type Args<Name extends keyof Service> =
  Parameters<Service[Name]> extends [session: string, ...args: infer Rest] ? Rest : never;

/** The native part may wait for its servers forever. */
const CALL_TIMEOUT_MS = 15_000;

/** Returns the key service's response, whatever its code. Throws if there is none. */
async function callService(
  operation: keyof Service,
  args: readonly unknown[],
): Promise<QEVResponse> {
  try {
    return await withTimeout(Reflect.apply(QEVModule[operation], QEVModule, args), CALL_TIMEOUT_MS);
  } catch (error) {
    // Logs only the error code, because arguments and native messages may contain secrets.
    const code = nativeErrorCode(error);
    Log_W(`QEVModule ${operation} is error, code -> `, code);
    throw new DAOException(code ?? DAOException.ERROR_QEV_ERROR, `${operation} is error`);
  }
}

/** Throws if the response's code isn't 0. */
export const callOrThrow = async (operation: keyof Service, args: readonly unknown[]) =>
  throwIfRefused(operation, await callService(operation, args));

function throwIfRefused(operation: keyof Service, response: QEVResponse): QEVResponse {
  if (response.code !== 0) {
    Log_W(`QEVModule ${operation} is error, code -> `, response.code);
    throw new DAOException(response.code, response.errorMsg);
  }
  return response;
}

/**
 * Calls the service in the user's session. Opens a new session if there is none, e.g. after a start without a
 * network, or if the old one may have expired.
 */
async function callInSession(
  operation: keyof Service,
  args: readonly unknown[],
): Promise<QEVResponse> {
  const config = Config.getInstance();
  const oldSession = config.getQevSessionId();
  const response = oldSession ? await callService(operation, [oldSession, ...args]) : undefined;
  // DA_ERROR_CLOUD_REQ_FAILED has several causes. One of them is an expired session.
  if (response && response.code !== DAOException.DA_ERROR_CLOUD_REQ_FAILED) {
    return response;
  }
  // Another call may have opened a new session in the meantime.
  const currentSession = config.getQevSessionId();
  const session =
    currentSession && currentSession !== oldSession
      ? currentSession
      : await initQEV(currentPhoneNumber());
  return callService(operation, [session, ...args]);
}

// These functions wrap an operation of the key service. The wrappers add the session ID.

export const createDataCall =
  <Name extends keyof Service>(operation: Name) =>
  async (...args: Args<Name>): Promise<string> =>
    throwIfRefused(operation, await callInSession(operation, args)).data;

/** The wrapper resolves to 0, the code for success, and rejects for any other code. */
export const createSuccessCall =
  <Name extends keyof Service>(operation: Name) =>
  async (...args: Args<Name>): Promise<number> =>
    throwIfRefused(operation, await callInSession(operation, args)).code;

/** The wrapper resolves to the service's code, even for an error. 0 means success. */
export const createCodeCall =
  <Name extends keyof Service>(operation: Name) =>
  async (...args: Args<Name>): Promise<number> =>
    (await callInSession(operation, args)).code;
