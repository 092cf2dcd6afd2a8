import type { Call } from '@orsel/cloud/api/call';
import type { CloudRequest } from './CloudRequest';

/** One call that the simulated cloud can answer. */
export interface CallHandler {
  /** As in the app's call table. */
  readonly name: string;
  readonly row: Call;
  readonly answer: (request: CloudRequest<never>) => unknown;
}

export class CallHandlers {
  constructor(readonly handlers: readonly CallHandler[]) {}
}

type Handlers<Table> = {
  [Name in keyof Table]?: Table[Name] extends Call<infer Request, infer Data>
    ? (request: CloudRequest<Request>) => Data | Promise<Data>
    : never;
};

/**
 * Answers calls of one of the app's call tables. What a function gives is the `data` of the answer;
 * it refuses by throwing a `Refusal`.
 */
export function handleCalls<Table extends Readonly<Record<string, Call>>>(
  table: Table,
  functions: Handlers<Table>,
) {
  const named: Readonly<Record<string, CallHandler['answer'] | undefined>> = functions;
  return new CallHandlers(
    Object.entries(table).flatMap(([name, row]) => {
      const answer = named[name];
      return answer ? [{ name, row, answer }] : [];
    }),
  );
}
