import type { RouteName } from '@orsel/foundation/constants/routeTable';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { lateToasts, toasts } from '@orsel/framework/hud/toasts';
import { OverlayLayer } from '@orsel/framework/overlay/OverlayLayer';
import type { ParamsOf, ScreenProps } from '@orsel/framework/routes';
import { beforeWorldEnds, unreleasedResources } from '@simulator/testing';
import {
  cleanup,
  configure,
  fireEvent,
  render,
  screen,
  waitFor,
  within,
} from '@testing-library/react';
import { reaction } from 'mobx';
import { Observer } from 'mobx-react';
import type { ComponentType } from 'react';
import { clearToastsBetweenTests } from './clearToasts';
import { recordNavigation } from './recordNavigation';
import { TEST_TIMEOUT_MS } from './testTimeout';

configure({
  asyncUtilTimeout: TEST_TIMEOUT_MS,
  // Skips visibility checks, which are by far the slowest part of a query.
  defaultHidden: true,
  getElementError: (message, container) => new Error(`${message}\nThere is: ${textsIn(container)}`),
});

const textsIn = (element: Element): string =>
  [...element.childNodes]
    .filter(({ nodeName }) => nodeName !== 'STYLE')
    .map((node) => (node instanceof Element ? textsIn(node) : node.textContent))
    .filter(Boolean)
    .join(' | ');

// Lets React render after responses and events without `act`.
beforeEach(() => Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: false }));
// Closed screens must release the camera, Bluetooth and other phone features.
beforeWorldEnds(async () => {
  cleanup();
  await waitFor(() => expect(unreleasedResources()).toEqual([]));
});
afterEach(clearCache);
/** Toasts that the test hasn't checked yet. On a slow machine, a toast may disappear before the check. */
let uncheckedToasts: string[] = [];
for (const queue of [toasts, lateToasts]) {
  reaction(
    () => queue.current?.text,
    (text) => text && uncheckedToasts.push(text),
  );
}
clearToastsBetweenTests();
beforeEach(() => {
  uncheckedToasts = [];
});

function consumeToast(text: string | RegExp): boolean {
  const index = uncheckedToasts.findIndex((toast) =>
    typeof text === 'string' ? toast === text : text.test(toast),
  );
  return index >= 0 && uncheckedToasts.splice(index, 1).length > 0;
}

const pressableRoles = ['button', 'switch', 'radio', 'checkbox', 'tab', 'link'];

/**
 * Renders a screen with its header buttons and overlays, for tests that use it as a user does. The test file
 * must start with this line:
 *
 *     /** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs *\/
 *
 * The helpers wait until they succeed. For other queries, use `screen` of @testing-library/react. The texts
 * are in Chinese. To test a long press, write a journey.
 */
export function openScreen<Name extends RouteName>(
  Screen: ComponentType<ScreenProps<Name>>,
  params: ParamsOf<Name>,
) {
  const { navigationCalls, navigation, screenOptions } = recordNavigation();
  const { unmount } = render(
    <>
      <Observer>
        {() => (
          <>
            {screenOptions.get().headerLeft?.({})}
            {screenOptions.get().headerRight?.({})}
          </>
        )}
      </Observer>
      <Screen navigation={navigation as ScreenProps<Name>['navigation']} params={params} />
      <OverlayLayer />
    </>,
  );
  return {
    /** All navigation calls, such as `['navigate', 'lockDetailPage', { lockInfo }]`. */
    navigationCalls,
    /** Presses the button, row or switch with this accessible name. */
    press: async (name: string | RegExp) => {
      const element = await findSingle(`to press by the name ${name}`, () =>
        pressableRoles.flatMap((role) => topLayer().queryAllByRole(role, { name })),
      );
      await waitForEffects();
      fireEvent.click(element);
    },
    /** Types into the field with this label. The label is optional if there is only one field. */
    typeText: async (text: string, label?: string) => {
      const field = await findSingle(`to write into ${label ?? ''}`, () => [
        ...topLayer().queryAllByRole('textbox', { name: label }),
        // Password fields have no ARIA role.
        ...topLayer().queryAllByLabelText(label ?? /./, { selector: '[type=password]' }),
      ]);
      fireEvent.change(field, { target: { value: text } });
    },
    /** Waits until this text is on the screen, in a popup or in a toast. */
    waitForText: (text: string | RegExp) =>
      waitFor(() => (consumeToast(text) ? document.body : screen.getByText(text))),
    expectNavigation: (...call: unknown[]) =>
      waitFor(() => expect(navigationCalls).toContainEqual(call)),
    unmount,
  };
}

const { setImmediate: setRealImmediate } = globalThis;
/**
 * Waits until React has run its effects. In a browser, a newly enabled button only reacts to presses after an
 * effect has run, shortly after the DOM has changed.
 */
const waitForEffects = () => new Promise<void>((resolve) => setRealImmediate(resolve));

/** Limits queries to the topmost popup or loading indicator. */
function topLayer() {
  const dialog = screen.queryAllByRole('dialog').at(-1);
  return within(dialog ?? document.body);
}

/** Waits until there is exactly one enabled element, and returns it. */
const findSingle = (purpose: string, find: () => HTMLElement[]): Promise<HTMLElement> =>
  waitFor(() => {
    const [first, ...others] = find().filter(
      (found) => found.getAttribute('aria-disabled') !== 'true',
    );
    if (!first || others.length > 0) {
      throw new Error(`There is ${first ? 'more than one element' : 'no element'} ${purpose}`);
    }
    return first;
  });
