import { join } from 'node:path';
import { loadParts } from '../loadParts';
import { jsonResponse, type NetResponse, textResponse } from '../net/Site';
import type { World } from '../world/World';
import { Action } from './Action';

let loaded: readonly Action[] | undefined;

export function allActions() {
  loaded ??= loadParts(join(__dirname, 'list'), Action);
  return loaded;
}

/** `body` is a JSON record of the fields; those left out keep their present values. */
export async function runAction(world: World, name: string, body: string): Promise<NetResponse> {
  const action = allActions().find(({ about }) => about.name === name);
  if (!action) {
    return textResponse(404, `There is no action "${name}".`);
  }
  const deed = action.resolve(world);
  if (!deed) {
    return textResponse(409, `"${action.about.title}" can't be done now.`);
  }
  const given: Record<string, unknown> = body === '' ? {} : JSON.parse(body);
  const values: Record<string, string> = {};
  for (const { key, value: present, choices } of deed.fields) {
    const value = String(given[key] ?? present);
    if (choices && !Object.hasOwn(choices, value)) {
      return textResponse(400, `"${value}" is no choice for "${key}".`);
    }
    values[key] = value;
  }
  return jsonResponse((await deed.run(values)) ?? null);
}
