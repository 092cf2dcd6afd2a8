import type { Call } from '@orsel/cloud/api/call';
import type { CloudRequest } from './CloudRequest';

export interface CallHandler {
  /** The key of `row` in the app's call table, for example "GET_USER_INFO". */
  readonly name: string;
  readonly row: Call;
  readonly answer: (request: CloudRequest<never>) => unknown;
}

/** The handlers that a file in `handlers/` exports. `loadParts` finds them by this class. */
export class CallHandlers {
  constructor(readonly handlers: readonly CallHandler[]) {}
}

type Handlers<Table> = {
  [Name in keyof Table]?: Table[Name] extends Call<infer Request, infer Data>
    ? (request: CloudRequest<Request>) => Data | Promise<Data>
    : never;
};

/**
 * Implements calls of one of the app's call tables. A handler returns the `data` of the response, or throws a
 * `ServiceError`.
 */
export function handleCalls<Table extends Readonly<Record<string, Call>>>(
  table: Table,
  handlers: Handlers<Table>,
) {
  const handlersByName: Readonly<Record<string, CallHandler['answer'] | undefined>> = handlers;
  return new CallHandlers(
    Object.entries(table).flatMap(([name, row]) => {
      const answer = handlersByName[name];
      return answer ? [{ name, row, answer }] : [];
    }),
  );
}
