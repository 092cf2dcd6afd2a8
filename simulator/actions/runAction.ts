import { join } from 'node:path';
import { loadParts } from '../loadParts';
import { jsonResponse, type NetResponse, textResponse } from '../net/Site';
import type { World } from '../world/World';
import { Action } from './Action';

let cachedActions: readonly Action[] | undefined;

export function allActions() {
  cachedActions ??= loadParts(join(__dirname, 'list'), Action);
  return cachedActions;
}

/** For tests. Throws if the action fails. */
export async function runAction(world: World, name: string, body: string): Promise<NetResponse> {
  const response = await handleActionRequest(world, name, body);
  if (response.status >= 400) {
    throw new Error(`The action "${name}" failed: ${response.body}`);
  }
  return response;
}

/** `body` is a JSON object with the fields. Missing fields keep their current values. */
export async function handleActionRequest(
  world: World,
  name: string,
  body: string,
): Promise<NetResponse> {
  const action = allActions().find(({ info }) => info.name === name);
  if (!action) {
    return textResponse(404, `There is no action "${name}".`);
  }
  const available = action.resolve(world);
  if (!available) {
    return textResponse(409, `"${action.info.title}" can't be done now.`);
  }
  const input: Record<string, unknown> = body === '' ? {} : JSON.parse(body);
  const values: Record<string, string> = {};
  for (const { key, value: current, choices } of available.fields) {
    const value = String(input[key] ?? current);
    if (choices && !Object.hasOwn(choices, value)) {
      return textResponse(400, `"${value}" is no choice for "${key}".`);
    }
    values[key] = value;
  }
  return jsonResponse((await available.run(values)) ?? null);
}
