import type { Call, Field } from '@orsel/cloud/api/call';

type Fields = Readonly<Record<string, unknown>>;

const typeChecks: Record<Field['kind'], (value: unknown) => boolean> = {
  text: (value) => typeof value === 'string',
  number: (value) => typeof value === 'number',
  flag: (value) => typeof value === 'boolean',
  id: (value) => typeof value === 'string' || typeof value === 'number',
  json: (value) => value !== undefined,
};

export function findFieldProblems({ fields }: Call, values: Fields): string[] {
  return Object.entries(fields).flatMap(([name, { kind, optional, nullable }]) => {
    const value = values[name];
    if (value === undefined && optional) {
      return [];
    }
    if (value === null && nullable) {
      return [];
    }
    return typeChecks[kind](value) ? [] : [`"${name}" should be a ${kind}`];
  });
}

/** Converts query values to the types in the call's row. */
export function readQuery({ fields }: Call, query: URLSearchParams): Fields {
  return Object.fromEntries(
    [...query].map(([name, text]) => {
      const kind = fields[name]?.kind;
      if (kind === 'number' && text.trim() !== '' && !Number.isNaN(Number(text))) {
        return [name, Number(text)];
      }
      return [name, kind === 'flag' && /^(true|false)$/.test(text) ? text === 'true' : text];
    }),
  );
}
