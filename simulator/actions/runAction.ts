import { join } from 'node:path';
import { loadParts } from '../loadParts';
import { jsonAnswer, type NetAnswer, textAnswer } from '../net/Site';
import type { World } from '../world/World';
import { Action } from './Action';

let loaded: readonly Action[] | undefined;

export function allActions() {
  loaded ??= loadParts(join(__dirname, 'list'), Action);
  return loaded;
}

/** `body` is a JSON record of the fields; those left out keep their present values. */
export async function runAction(world: World, name: string, body: string): Promise<NetAnswer> {
  const action = allActions().find(({ about }) => about.name === name);
  if (!action) {
    return textAnswer(404, `There is no action "${name}".`);
  }
  const deed = action.now(world);
  if (!deed) {
    return textAnswer(409, `"${action.about.title}" can't be done now.`);
  }
  const given: Record<string, unknown> = body === '' ? {} : JSON.parse(body);
  const values: Record<string, string> = {};
  for (const { key, value: present, choices } of deed.fields) {
    const value = String(given[key] ?? present);
    if (choices && !Object.hasOwn(choices, value)) {
      return textAnswer(400, `"${value}" is no choice for "${key}".`);
    }
    values[key] = value;
  }
  return jsonAnswer((await deed.run(values)) ?? null);
}
