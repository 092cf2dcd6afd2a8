import { allActions, presentValue } from '../actions/runAction';
import type { World } from '../world/World';

/** What the page for people shows beside the events. */
export function describeWorld(world: World) {
  const { facts, online, appState } = world.phone;
  return {
    id: world.id,
    born: world.born,
    lastEvent: world.events.lastId,
    phone: { os: facts.os, statusBarHeight: facts.statusBarHeight, appState },
    online,
    actions: allActions()
      .filter(({ group }) => group)
      .map(({ name, title, group, fields = {} }) => ({
        name,
        title,
        group,
        fields: Object.entries(fields).map(([key, field]) => ({
          key,
          label: field.label,
          choices: field.choices,
          value: presentValue(world, field),
        })),
      })),
  };
}
