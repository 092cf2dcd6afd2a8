import type { RouteName } from '@orsel/foundation/constants/routeTable';
import type { StackNavigationOptions } from '@react-navigation/stack';
import type { ParamsOf } from './routes';

/**
 * What a header shows from its first moment on, beside what the route says: `static navigationOptions`.
 * Where that depends on what the screen was opened with, a function. What depends on the screen itself,
 * as a button does, is in its `header()`.
 */
export type NavigationOptions<Name extends RouteName = RouteName> =
  StackNavigationOptions | ((params: ParamsOf<Name>) => StackNavigationOptions);
