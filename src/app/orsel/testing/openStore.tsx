import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { WarnPopup, type WarnPopupProps } from '@orsel/framework/dialogs/WarnPopup';
import { lateToasts, toasts } from '@orsel/framework/hud/toasts';
import { overlayStack } from '@orsel/framework/overlay/overlayStack';
import { isValidElement } from 'react';
import { clearToastsBetweenTests } from './clearToasts';
import { recordNavigation } from './recordNavigation';

/** Screens that no test has closed yet. */
const open = new Set<UndrawnScreen>();

afterEach(() => open.forEach(close));
clearToastsBetweenTests();

class UndrawnScreen extends BaseComponent {
  override render() {
    return null;
  }
}

/**
 * Opens a store with a screen that nobody sees, for tests that run it against the simulated world.
 * `abilities` are what this store asks of its screen beyond what every screen can do.
 */
export function openStore<Store extends BasePageStore>(store: Store, abilities: object = {}) {
  /** Where the store went: `['navigate', 'lockDetailPage', { lockInfo }]`. */
  const { steps, navigation } = recordNavigation();
  const undrawn = new UndrawnScreen({ navigation, params: {} }, store as never);
  const screen = undrawn as UndrawnScreen & { readonly store: Store };
  Object.assign(screen, abilities);
  open.add(screen);
  screen.UNSAFE_componentWillMount();
  screen.componentDidMount();
  return {
    screen,
    steps,
    toast: () => (lateToasts.current ?? toasts.current)?.text,
    popup,
    /** Presses a button of the general pop-up. */
    press(title: string) {
      const shown = popup();
      const buttons = [
        [shown?.canBtnTxt, shown?.canBtnOnPress],
        [shown?.confirmBtnTxt, shown?.confirmBtnOnPress],
      ] as const;
      const button = buttons.find(([text]) => text === title);
      if (!button) {
        throw new Error(`There is no button "${title}"`);
      }
      shown?.close(button[1]);
    },
    close: () => close(screen),
  };
}

function close(screen: UndrawnScreen) {
  if (open.delete(screen)) {
    screen.componentWillUnmount();
  }
}

/** The general pop-up on show. */
function popup(): WarnPopupProps | undefined {
  return overlayStack.overlays
    .map(({ content }) => content)
    .filter((content) => isValidElement<WarnPopupProps>(content))
    .findLast(({ type }) => type === WarnPopup)?.props;
}
