/*
 * Builds the navigation options of the management home screen from values that the screen
 * supplies.
 */
import { routeTable } from '@orsel/foundation/constants/routeTable';
import { BackArrow } from '@orsel/framework/chrome/BackArrow';
import { DetailsButton } from '@orsel/framework/chrome/DetailsButton';
import type { StackNavigationOptions } from '@react-navigation/stack';
import type { ManageHomeHeader } from '../routes';

/** The lock's name between the way out and the way to its settings. */
export function manageHomeHeader(header: Partial<ManageHomeHeader>): StackNavigationOptions {
  // Any value may still be missing, so the header must also work with an empty title and without
  // handlers.
  const { name = '', hasNews = false, leave, openSettings } = header;
  return {
    title: name,
    headerLeft: () => <BackArrow onPress={leave} />,
    // Without `openSettings`, a press does nothing.
    headerRight: () => (
      <DetailsButton
        label={routeTable.lockSetting.title}
        hasNews={hasNews}
        onPress={() => openSettings?.()}
      />
    ),
  };
}
