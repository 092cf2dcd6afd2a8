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
  // To ask whether each thing can be seen takes four times as long as all the rest.
  defaultHidden: true,
  getElementError: (message, container) => new Error(`${message}\nThere is: ${textsIn(container)}`),
});

const textsIn = (place: Element): string =>
  [...place.childNodes]
    .filter(({ nodeName }) => nodeName !== 'STYLE')
    .map((node) => (node instanceof Element ? textsIn(node) : node.textContent))
    .filter(Boolean)
    .join(' | ');

// Answers and events change the screen as they do in the app, not only where a test acts.
beforeEach(() => Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: false }));
// With its screens the app lets go of the phone.
beforeWorldEnds(async () => {
  cleanup();
  await waitFor(() => expect(unreleasedResources()).toEqual([]));
});
afterEach(clearCache);
/** Toasts that no test has asked for yet: on a busy machine they may go before it looks. */
let shownToasts: string[] = [];
for (const one of [toasts, lateToasts]) {
  reaction(
    () => one.current?.text,
    (text) => text && shownToasts.push(text),
  );
}
clearToastsBetweenTests();
beforeEach(() => {
  shownToasts = [];
});

function takeToast(text: string | RegExp): boolean {
  const place = shownToasts.findIndex((one) =>
    typeof text === 'string' ? one === text : text.test(one),
  );
  return place >= 0 && shownToasts.splice(place, 1).length > 0;
}

const pressable = ['button', 'switch', 'radio', 'checkbox', 'tab', 'link'];

/**
 * Draws a screen with all that comes to lie over it, for tests that use it as a person does. The test
 * file asks for a page to draw on in its first line:
 *
 *     /** @jest-environment ./src/app/orsel/testing/drawing.cjs *\/
 *
 * Each step waits until it can be taken. What else stands on the screen, `screen` of
 * @testing-library/react finds.
 */
export function openScreen<Name extends RouteName>(
  Screen: ComponentType<ScreenProps<Name>>,
  params: ParamsOf<Name>,
) {
  const { steps, navigation, header } = recordNavigation();
  const { unmount } = render(
    <>
      <Observer>
        {() => (
          <>
            {header.get().headerLeft?.({})}
            {header.get().headerRight?.({})}
          </>
        )}
      </Observer>
      <Screen navigation={navigation as ScreenProps<Name>['navigation']} params={params} />
      <OverlayLayer />
    </>,
  );
  return {
    /** Where the screen has led: `['navigate', 'lockDetailPage', { lockInfo }]`. */
    steps,
    /** Presses what has this name: a button, a row, a switch. */
    press: async (name: string | RegExp) => {
      fireEvent.click(
        await onlyOne(`to press by the name ${name}`, () =>
          pressable.flatMap((role) => inFront().queryAllByRole(role, { name })),
        ),
      );
    },
    /** Writes into the field of this label, or into the only one. */
    write: async (text: string, label?: string) => {
      const field = await onlyOne(`to write into ${label ?? ''}`, () => [
        ...inFront().queryAllByRole('textbox', { name: label }),
        // Passwords have no role.
        ...inFront().queryAllByLabelText(label ?? /./, { selector: '[type=password]' }),
      ]);
      fireEvent.change(field, { target: { value: text } });
    },
    /** Waits until the user can read this, on the screen, in a pop-up or in a toast. */
    shows: (text: string | RegExp) =>
      waitFor(() => (takeToast(text) ? document.body : screen.getByText(text))),
    /** Waits until the screen has led there, whatever came before and since. */
    leads: (...step: unknown[]) => waitFor(() => expect(steps).toContainEqual(step)),
    /** The user leaves. Otherwise the screen goes with the test. */
    close: unmount,
  };
}

/** A dialog takes the touches from all that lies below it; so does the loading indicator. */
function inFront() {
  const dialog = screen.queryAllByRole('dialog').at(-1);
  return within(dialog ?? document.body);
}

/** Waits until there is one of them that takes touches, and not several. */
const onlyOne = (what: string, find: () => HTMLElement[]): Promise<HTMLElement> =>
  waitFor(() => {
    const [first, ...others] = find().filter(
      (found) => found.getAttribute('aria-disabled') !== 'true',
    );
    if (!first || others.length > 0) {
      throw new Error(`There is ${first ? 'more than one thing' : 'nothing'} ${what}`);
    }
    return first;
  });
