import { DAOException } from '@orsel/foundation/errors/DAOException';
import { nativeCode } from '@orsel/foundation/errors/nativeErrorCode';
import { Log_W } from '@orsel/foundation/log/Log';
import { Config } from '@orsel/foundation/session/Config';
import { type QEVAnswer, QEVModule, type QEVModuleContract } from '@platform/native/QEVModule';
import { inTime } from '../rest/retries';
import { initQEV, ownNumber } from './keyService';

type Service = QEVModuleContract;

/** What follows the session. */
type Given<Name extends keyof Service> =
  Parameters<Service[Name]> extends [session: string, ...given: infer Rest] ? Rest : never;

/** In milliseconds. The service's own part may wait without end for its servers. */
const PATIENCE = 15_000;

/** The key service's answer, whatever its code. Fails when there is none. */
async function answerOf(operation: keyof Service, args: readonly unknown[]): Promise<QEVAnswer> {
  try {
    return await inTime(Reflect.apply(QEVModule[operation], QEVModule, args), PATIENCE);
  } catch (refusal) {
    // Neither the arguments nor the native part's own words, which may quote them.
    const code = nativeCode(refusal);
    Log_W(`QEVModule ${operation} is error, code -> `, code);
    throw new DAOException(code ?? DAOException.ERROR_QEV_ERROR, `${operation} is error`);
  }
}

/** Fails when the service refuses. */
export const successOf = async (operation: keyof Service, args: readonly unknown[]) =>
  accepted(operation, await answerOf(operation, args));

function accepted(operation: keyof Service, answer: QEVAnswer): QEVAnswer {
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
async function askInSession(
  operation: keyof Service,
  given: readonly unknown[],
): Promise<QEVAnswer> {
  const config = Config.getInstance();
  const former = config.getQevSessionId();
  const answer = former ? await answerOf(operation, [former, ...given]) : undefined;
  if (answer && answer.code !== DAOException.DA_ERROR_CLOUD_REQ_FAILED) {
    return answer;
  }
  const known = config.getQevSessionId();
  const session = known && known !== former ? known : await initQEV(ownNumber());
  return answerOf(operation, [session, ...given]);
}

// Each of these makes a function of an operation, to be given what follows the session.

export const forData =
  <Name extends keyof Service>(operation: Name) =>
  async (...given: Given<Name>): Promise<string> =>
    accepted(operation, await askInSession(operation, given)).data;

/** Gives 0. */
export const forSuccess =
  <Name extends keyof Service>(operation: Name) =>
  async (...given: Given<Name>): Promise<number> =>
    accepted(operation, await askInSession(operation, given)).code;

/** Gives the service's code; 0 is success. */
export const forCode =
  <Name extends keyof Service>(operation: Name) =>
  async (...given: Given<Name>): Promise<number> =>
    (await askInSession(operation, given)).code;
