import { readdirSync } from 'node:fs';
import { join } from 'node:path';

/** Loads the files of a folder and returns all instances of `kind` that they export, alone or in arrays. */
export function loadParts<Part>(
  folder: string,
  kind: abstract new (...args: never[]) => Part,
): Part[] {
  const files = readdirSync(folder).filter((name) => /(?<!\.test)\.ts$/.test(name));
  return files.sort().flatMap((name) => {
    const exported: Record<string, unknown> = require(join(folder, name));
    const parts = Object.values(exported)
      .flat()
      .filter((value): value is Part => value instanceof kind);
    if (parts.length === 0) {
      throw new Error(`${join(folder, name)} exports no ${kind.name}`);
    }
    return parts;
  });
}
