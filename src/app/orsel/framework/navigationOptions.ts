import type { RouteName } from '@orsel/foundation/constants/routeTable';
import type { StackNavigationOptions } from '@react-navigation/stack';
import type { ParamsOf } from './routes';

/**
 * A screen's own header, beside what its route says: `static navigationOptions`. Where it depends on
 * what the screen was opened with, or on what the screen has put there with `setParams`, a function.
 */
export type NavigationOptions<Name extends RouteName = RouteName> =
  StackNavigationOptions | ((params: ParamsOf<Name>) => StackNavigationOptions);
