import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { BasePageStore } from '@orsel/framework/BasePageStore';
import { WarnPopup, type WarnPopupProps } from '@orsel/framework/dialogs/WarnPopup';
import { lateToasts, toasts } from '@orsel/framework/hud/toasts';
import { overlayStack } from '@orsel/framework/overlay/overlayStack';
import { isValidElement } from 'react';
import { clearToastsBetweenTests } from './clearToasts';
import { recordNavigation } from './recordNavigation';

const openScreens = new Set<HeadlessScreen>();

afterEach(() => openScreens.forEach(close));
clearToastsBetweenTests();

class HeadlessScreen extends BaseComponent {
  override render() {
    return null;
  }
}

/**
 * Opens a store without rendering its screen, for tests against the simulated world. `screenMethods` adds
 * methods that this store calls on its screen.
 */
export function openStore<Store extends BasePageStore>(store: Store, screenMethods: object = {}) {
  const { navigationCalls, navigation } = recordNavigation();
  const headless = new HeadlessScreen({ navigation, params: {} }, store as never);
  const screen = headless as HeadlessScreen & { readonly store: Store };
  Object.assign(screen, screenMethods);
  openScreens.add(screen);
  screen.UNSAFE_componentWillMount();
  screen.componentDidMount();
  return {
    screen,
    navigationCalls,
    toast: () => (lateToasts.current ?? toasts.current)?.text,
    popup,
    pressPopupButton(title: string) {
      const current = popup();
      const buttons = [
        [current?.canBtnTxt, current?.canBtnOnPress],
        [current?.confirmBtnTxt, current?.confirmBtnOnPress],
      ] as const;
      const button = buttons.find(([text]) => text === title);
      if (!button) {
        throw new Error(`There is no button "${title}"`);
      }
      // `close` also runs the handler.
      current?.close(button[1]);
    },
    unmount: () => close(screen),
  };
}

function close(screen: HeadlessScreen) {
  if (openScreens.delete(screen)) {
    screen.componentWillUnmount();
  }
}

function popup(): WarnPopupProps | undefined {
  return overlayStack.overlays
    .map(({ content }) => content)
    .filter((content) => isValidElement<WarnPopupProps>(content))
    .findLast(({ type }) => type === WarnPopup)?.props;
}
