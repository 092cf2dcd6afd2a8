import { readdirSync } from 'node:fs';
import { join } from 'node:path';

/**
 * Everything of one class that the files of a folder export, alone or in lists: the simulator grows
 * by adding files. A file that gives nothing is a mistake and says so.
 */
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
