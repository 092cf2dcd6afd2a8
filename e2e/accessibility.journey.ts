import { seedSampleWorld } from '@simulator/world/sampleWorld';
import axe from 'axe-core';
import { goBack } from './support/goBack';
import { setUpJourney } from './support/journey';
import { agreeToTerms, enterCode, requestSmsCode } from './support/signIn';

const journey = setUpJourney();

/** Colors of the design whose contrast is below the WCAG limit. They are not reported. */
const designColors = [
  // Main tabs
  '#2550f7 on #dddddf',
  '#6e6e6e on #dddddf',
  // "Send" button
  '#177cff on #ffffff',
  // Selected tabs
  '#0a7bfe on #ffffff',
  '#ffffff on #0a7bfe',
  // Badge for new firmware
  '#ffffff on #eb6968',
  // Red alarms and grey events in the list of records
  '#ff0000 on #ffffff',
  '#999999 on #ffffff',
];

const options = {
  runOnly: ['wcag2a', 'wcag2aa', 'wcag21a', 'wcag21aa', 'wcag22aa'],
  resultTypes: ['violations' as const],
  rules: {
    // Axe joins lines of text without a space, so the visible text doesn't match the accessible name.
    'label-content-name-mismatch': { enabled: false },
    // Screen readers on phones announce loading indicators even if they have no name.
    'aria-progressbar-name': { enabled: false },
    // Browsers make scrollable regions focusable themselves.
    'scrollable-region-focusable': { enabled: false },
  },
};

/** Returns the buttons that stay below the edge of a small screen after scrolling to the end. */
async function findUnreachableButtons(): Promise<string[]> {
  const { page } = journey;
  const normalSize = page.viewportSize() ?? { width: 375, height: 812 };
  const smallSize = { ...normalSize, height: 460 };
  const findButtonsBelowScreen = () =>
    page
      .getByRole('button')
      .evaluateAll(
        (buttons, edge) =>
          buttons
            .filter((button) => button.getBoundingClientRect().bottom > edge)
            .map(({ outerHTML }) => `out of reach, ${outerHTML}`),
        smallSize.height,
      );
  await page.setViewportSize(smallSize);
  await page.mouse.move(smallSize.width / 2, smallSize.height / 2);
  let unreachable: string[] = [];
  for (let attempt = 0; attempt < 10; attempt += 1) {
    await page.mouse.wheel(0, 1000);
    await page.waitForTimeout(50);
    unreachable = await findButtonsBelowScreen();
    if (unreachable.length === 0) {
      break;
    }
  }
  await page.setViewportSize(normalSize);
  return unreachable;
}

/**
 * Waits until the text is visible and no longer moves, and returns the accessibility problems of the screen.
 */
async function findViolations(visibleText: string): Promise<string[]> {
  const { page } = journey;
  await page.getByText(visibleText, { exact: true }).last().click({ trial: true });
  // Hides an empty layer that covers the screen. Otherwise Axe would skip all text.
  await page.addStyleTag({ content: '[role=status]:empty { display: none !important }' });
  await page.evaluate(axe.source);
  const { violations } = await page.evaluate(
    (axeOptions) => (window as unknown as { axe: typeof axe }).axe.run(document, axeOptions),
    options,
  );
  const faults = violations.flatMap(({ id, nodes }) =>
    nodes.flatMap(({ html, any }) => {
      const { fgColor, bgColor } = any[0]?.data ?? {};
      const colors = `${fgColor} on ${bgColor}`;
      return designColors.includes(colors) ? [] : `${id}, ${fgColor ? colors : ''} ${html}`;
    }),
  );
  return [...faults, ...(await findUnreachableButtons())].map(
    (fault) => `${visibleText}: ${fault}`,
  );
}

test('all main screens are accessible', async () => {
  const { page, world } = journey;
  seedSampleWorld(world);
  const faults: string[] = [];
  const press = (name: string | RegExp) => page.getByRole('button', { name }).last().click();
  const check = async (visibleText: string) => faults.push(...(await findViolations(visibleText)));

  await journey.startApp();
  await check('Disagree');
  await agreeToTerms(journey);
  await check('Welcome to Quillmarsh');
  await enterCode(journey, await requestSmsCode(journey, '13800000001'));
  await check('Holiday home');
  await press('Add a Device');
  await check('Scan');
  world.phone.emit('BackKey', 'press');
  await page.getByRole('tab', { name: 'Me', exact: true }).click();
  await check('138****0001');
  await press('Sign Out');
  await check('Cancel');
  // The dialog hides the screen below from screen readers. Closing it returns the focus.
  expect(await page.getByRole('tab').count()).toBe(0);
  await press('Cancel');
  await page.locator('*:focus', { hasText: 'Sign Out' }).waitFor();
  await press(/^Personal Information/);
  await check('Nickname');
  await goBack(journey);
  await press('Feedback');
  await check('Submit');
  await goBack(journey);

  await page.getByRole('tab', { name: 'Home' }).click();
  await press(/^Front door/);
  await check('Live View');
  await press(/^Users/);
  await check('Share');
  await press('Me');
  await check('Me');
  await goBack(journey);
  await goBack(journey);
  await press(/^Theme/);
  await press(/^Selected Theme/);
  await check('Hills');
  await goBack(journey);
  await goBack(journey);
  await press('Temporary Password');
  await press('创建临时密码');
  // A digit of the password keypad.
  await check('5');
  await press('Cancel');
  await goBack(journey);
  await press('More');
  await check('ALARM');
  await press('Select Time');
  await check('OK');
  await press('Cancel');
  await goBack(journey);
  await goBack(journey);

  // Cards below the edge of the screen may not be rendered until the list scrolls.
  await page.mouse.wheel(0, 2000);
  await press(/^Living-room air/);
  await check('Connected');
  await press(/^Settings/);
  await check('Language');
  expect(faults).toEqual([]);
});
