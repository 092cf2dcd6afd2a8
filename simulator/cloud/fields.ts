import type { Call, Field } from '@orsel/cloud/api/call';

type Fields = Readonly<Record<string, unknown>>;

const fits: Record<Field['kind'], (value: unknown) => boolean> = {
  text: (value) => typeof value === 'string',
  number: (value) => typeof value === 'number',
  flag: (value) => typeof value === 'boolean',
  id: (value) => typeof value === 'string' || typeof value === 'number',
  json: (value) => value !== undefined,
};

/** What a request lacks of its row, told for the developer; none when it is in order. */
export function findFieldProblems({ fields }: Call, given: Fields): string[] {
  return Object.entries(fields).flatMap(([name, { kind, optional, nullable }]) => {
    const value = given[name];
    if (value === undefined && optional) {
      return [];
    }
    if (value === null && nullable) {
      return [];
    }
    return fits[kind](value) ? [] : [`"${name}" should be a ${kind}`];
  });
}

/** A query holds only texts; the rows tell which of them are numbers. */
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
