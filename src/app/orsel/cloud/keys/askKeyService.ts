import { DAOException } from '@orsel/foundation/errors/DAOException';
import { nativeCode } from '@orsel/foundation/errors/nativeCode';
import { Log_W } from '@orsel/foundation/log/Log';
import { Config } from '@orsel/foundation/session/Config';
import { type QEVAnswer, QEVModule, type QEVModuleContract } from '@platform/native/QEVModule';

type Service = QEVModuleContract;

/** What follows the session. */
type Given<Name extends keyof Service> =
  Parameters<Service[Name]> extends [session: string, ...given: infer Rest] ? Rest : never;

/** The key service's answer, whatever its code. Fails when there is none. */
async function answerOf(operation: keyof Service, args: readonly unknown[]): Promise<QEVAnswer> {
  try {
    return await Reflect.apply(QEVModule[operation], QEVModule, args);
  } catch (refusal) {
    // Neither the arguments nor the native part's own words, which may quote them.
    const code = nativeCode(refusal);
    Log_W(`QEVModule ${operation} is error, code -> `, code);
    throw new DAOException(code ?? DAOException.ERROR_QEV_ERROR, `${operation} is error`);
  }
}

/** Fails when the service refuses. */
export async function successOf(
  operation: keyof Service,
  args: readonly unknown[],
): Promise<QEVAnswer> {
  const answer = await answerOf(operation, args);
  if (answer.code !== 0) {
    Log_W(`QEVModule ${operation} is error, code -> `, answer.code);
    throw new DAOException(answer.code, answer.errorMsg);
  }
  return answer;
}

/** The session of this moment: the user may have signed in anew since the last call. */
const inSession = (given: readonly unknown[]) => [
  Config.getInstance().getQevSessionId() ?? '',
  ...given,
];

// Each of these makes a function of an operation, to be given what follows the session.

export const forData =
  <Name extends keyof Service>(operation: Name) =>
  async (...given: Given<Name>): Promise<string> =>
    (await successOf(operation, inSession(given))).data;

/** Gives 0. */
export const forSuccess =
  <Name extends keyof Service>(operation: Name) =>
  async (...given: Given<Name>): Promise<number> =>
    (await successOf(operation, inSession(given))).code;

/** Gives the service's code; 0 is success. */
export const forCode =
  <Name extends keyof Service>(operation: Name) =>
  async (...given: Given<Name>): Promise<number> =>
    (await answerOf(operation, inSession(given))).code;
