import { groups } from '../actions/groups';
import { allActions } from '../actions/runAction';
import { scanner } from '../phone/Scanner';
import type { World } from '../world/World';
import { describeLockDisplay } from './describeLockDisplay';

/** The state of the world that the panel shows. The events are sent separately. */
export function describeWorld(world: World) {
  const { properties, online, appState } = world.phone;
  return {
    id: world.id,
    born: world.born,
    lastEvent: world.events.lastId,
    phone: { os: properties.os, statusBarHeight: properties.statusBarHeight, appState },
    online,
    scanner: scanner(world).view,
    lockScreen: describeLockDisplay(world),
    groups: Object.entries(groups).flatMap(([title, state]) => {
      const actions = getActions(world, title);
      return actions.length > 0 ? { title, isOpen: state === 'open', actions } : [];
    }),
  };
}

const getActions = (world: World, group: string) =>
  allActions().flatMap(({ info, resolve }) => {
    const available = info.group === group ? resolve(world) : undefined;
    const { name, title } = info;
    return available ? { name, title, fields: available.fields, note: available.note } : [];
  });
