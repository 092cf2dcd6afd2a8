import { groups } from '../actions/groups';
import { allActions } from '../actions/runAction';
import { scanner } from '../phone/Scanner';
import type { World } from '../world/World';
import { lockScreen } from './lockScreen';

/** What the page for people shows beside the events. */
export function describeWorld(world: World) {
  const { facts, online, appState } = world.phone;
  return {
    id: world.id,
    born: world.born,
    lastEvent: world.events.lastId,
    phone: { os: facts.os, statusBarHeight: facts.statusBarHeight, appState },
    online,
    scanner: scanner(world).view,
    lockScreen: lockScreen(world),
    groups: Object.entries(groups).flatMap(([title, state]) => {
      const actions = actionsOf(world, title);
      return actions.length > 0 ? { title, isOpen: state === 'open', actions } : [];
    }),
  };
}

const actionsOf = (world: World, group: string) =>
  allActions().flatMap(({ about, resolve }) => {
    const deed = about.group === group ? resolve(world) : undefined;
    const { name, title } = about;
    return deed ? { name, title, fields: deed.fields, note: deed.note } : [];
  });
