import { readdirSync } from 'node:fs';
import { basename, join } from 'node:path';
import { type Route, routeTable, tabTable } from '@orsel/foundation/constants/routeTable';

test('every screen in the route table exists', () => {
  const files = readdirSync(join(__dirname, '..'), { encoding: 'utf8', recursive: true });
  const screens = new Set(files.map((path) => basename(path, '.tsx')));
  const routes: Route[] = [...Object.values(tabTable), ...Object.values(routeTable)];
  expect(routes.filter(({ screen }) => screen && !screens.has(screen))).toEqual([]);
});
