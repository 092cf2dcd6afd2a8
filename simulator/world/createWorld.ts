import { join } from 'node:path';
import { loadParts } from '../loadParts';
import { World } from './World';
import { WorldPart } from './WorldPart';

export function createWorld(id: string): World {
  const world = new World(id);
  for (const part of loadParts(join(__dirname, 'parts'), WorldPart)) {
    part.addTo(world);
  }
  return world;
}
