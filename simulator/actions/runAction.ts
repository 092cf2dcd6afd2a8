import { join } from 'node:path';
import { loadParts } from '../loadParts';
import { jsonAnswer, type NetAnswer, textAnswer } from '../net/Site';
import type { World } from '../world/World';
import { Action, type ActionField } from './Action';

let loaded: readonly Action['definition'][] | undefined;

export function allActions() {
  loaded ??= loadParts(join(__dirname, 'list'), Action).map(({ definition }) => definition);
  return loaded;
}

export const presentValue = (world: World, { value }: ActionField) =>
  typeof value === 'string' ? value : value(world);

/** `body` is a JSON record of the fields; those left out keep their present values. */
export async function runAction(world: World, name: string, body: string): Promise<NetAnswer> {
  const action = allActions().find((one) => one.name === name);
  if (!action) return textAnswer(404, `There is no action "${name}".`);
  const given: Record<string, unknown> = body === '' ? {} : JSON.parse(body);
  const values: Record<string, string> = {};
  for (const [key, field] of Object.entries(action.fields ?? {})) {
    const value = String(given[key] ?? presentValue(world, field));
    if (field.choices && !Object.hasOwn(field.choices, value)) {
      return textAnswer(400, `"${value}" is no choice for "${key}".`);
    }
    values[key] = value;
  }
  return jsonAnswer((await action.run(world, values)) ?? null);
}
