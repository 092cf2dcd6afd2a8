import { DAOException } from '@orsel/foundation/errors/DAOException';
import { nativeErrorCode } from '@orsel/foundation/errors/nativeErrorCode';
import { Log_W } from '@orsel/foundation/log/Log';
import { Config } from '@orsel/foundation/session/Config';
import { QEVModule, type QEVModuleContract, type QEVResponse } from '@platform/native/QEVModule';
import { withTimeout } from '../rest/retries';
import { currentPhoneNumber, initQEV } from './keyService';

type Service = QEVModuleContract;

/** What follows the session. */
type Args<Name extends keyof Service> =
  Parameters<Service[Name]> extends [session: string, ...given: infer Rest] ? Rest : never;

/** In milliseconds. The service's own part may wait without end for its servers. */
const CALL_TIMEOUT_MS = 15_000;

/** The key service's answer, whatever its code. Fails when there is none. */
async function callService(
  operation: keyof Service,
  args: readonly unknown[],
): Promise<QEVResponse> {
  try {
    return await withTimeout(Reflect.apply(QEVModule[operation], QEVModule, args), CALL_TIMEOUT_MS);
  } catch (error) {
    // Neither the arguments nor the native part's own words, which may quote them.
    const code = nativeErrorCode(error);
    Log_W(`QEVModule ${operation} is error, code -> `, code);
    throw new DAOException(code ?? DAOException.ERROR_QEV_ERROR, `${operation} is error`);
  }
}

/** Fails when the service refuses. */
export const callOrThrow = async (operation: keyof Service, args: readonly unknown[]) =>
  throwIfRefused(operation, await callService(operation, args));

function throwIfRefused(operation: keyof Service, answer: QEVResponse): QEVResponse {
  if (answer.code !== 0) {
    Log_W(`QEVModule ${operation} is error, code -> `, answer.code);
    throw new DAOException(answer.code, answer.errorMsg);
  }
  return answer;
}

/**
 * Asks in the user's session. One is opened where there is none, as after a start without a network, and where
 * the service may have ended it.
 */
async function callInSession(
  operation: keyof Service,
  given: readonly unknown[],
): Promise<QEVResponse> {
  const config = Config.getInstance();
  const former = config.getQevSessionId();
  const answer = former ? await callService(operation, [former, ...given]) : undefined;
  if (answer && answer.code !== DAOException.DA_ERROR_CLOUD_REQ_FAILED) {
    return answer;
  }
  const known = config.getQevSessionId();
  const session = known && known !== former ? known : await initQEV(currentPhoneNumber());
  return callService(operation, [session, ...given]);
}

// Each of these makes a function of an operation, to be given what follows the session.

export const createDataCall =
  <Name extends keyof Service>(operation: Name) =>
  async (...given: Args<Name>): Promise<string> =>
    throwIfRefused(operation, await callInSession(operation, given)).data;

/** Gives 0. */
export const createSuccessCall =
  <Name extends keyof Service>(operation: Name) =>
  async (...given: Args<Name>): Promise<number> =>
    throwIfRefused(operation, await callInSession(operation, given)).code;

/** Gives the service's code; 0 is success. */
export const createCodeCall =
  <Name extends keyof Service>(operation: Name) =>
  async (...given: Args<Name>): Promise<number> =>
    (await callInSession(operation, given)).code;
