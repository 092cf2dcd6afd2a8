import type { RouteName } from '@orsel/foundation/constants/routeTable';
import type { StackNavigationOptions } from '@react-navigation/stack';
import type { ParamsOf } from './routes';

/**
 * Type of `static navigationOptions`: header options that are needed before the first render. Options that
 * depend on the store belong in `header()`.
 */
export type NavigationOptions<Name extends RouteName = RouteName> =
  StackNavigationOptions | ((params: ParamsOf<Name>) => StackNavigationOptions);
