import { seedSampleWorld } from '@simulator/world/sampleWorld';
import axe from 'axe-core';
import { journeys } from './support/journey';
import { agreeToTerms, enterCode, requestSmsCode } from './support/signIn';

const journey = journeys();

/** Close to each other, but what people know these parts of the app by. */
const givenColors = [
  // The main tabs
  '#2550f7 on #dddddf',
  '#6e6e6e on #dddddf',
  // "Send"
  '#177cff on #ffffff',
  // Chosen tabs
  '#0a7bfe on #ffffff',
  '#ffffff on #0a7bfe',
  // New firmware
  '#ffffff on #eb6968',
  // Alarms, and events of less weight
  '#ff0000 on #ffffff',
  '#999999 on #ffffff',
];

const options = {
  runOnly: ['wcag2a', 'wcag2aa', 'wcag21a', 'wcag21aa', 'wcag22aa'],
  resultTypes: ['violations' as const],
  rules: {
    // It joins lines without a blank, and then doesn't find them in the name.
    'label-content-name-mismatch': { enabled: false },
    // A phone has words of its own for what turns while somebody waits.
    'aria-progressbar-name': { enabled: false },
    // Browsers have learned to scroll whatever scrolls by a key.
    'scrollable-region-focusable': { enabled: false },
  },
};

/** What nobody can press on a low screen, however far they scroll. */
async function buttonsOutOfReach(): Promise<string[]> {
  const { page } = journey;
  const usual = page.viewportSize() ?? { width: 375, height: 812 };
  const low = { ...usual, height: 460 };
  const findBelow = () =>
    page
      .getByRole('button')
      .evaluateAll(
        (buttons, edge) =>
          buttons
            .filter((button) => button.getBoundingClientRect().bottom > edge)
            .map(({ outerHTML }) => `out of reach, ${outerHTML}`),
        low.height,
      );
  await page.setViewportSize(low);
  await page.mouse.move(low.width / 2, low.height / 2);
  let below: string[] = [];
  for (let turn = 0; turn < 10; turn += 1) {
    await page.mouse.wheel(0, 1000);
    await page.waitForTimeout(50);
    below = await findBelow();
    if (below.length === 0) {
      break;
    }
  }
  await page.setViewportSize(usual);
  return below;
}

/** What keeps people from using the screen, as soon as this text can be pressed there. */
async function faultsWith(sign: string): Promise<string[]> {
  const { page } = journey;
  await page.getByText(sign, { exact: true }).last().click({ trial: true });
  // An empty layer over the screen would hide every text from the judge.
  await page.addStyleTag({ content: '[role=status]:empty { display: none !important }' });
  await page.evaluate(axe.source);
  const { violations } = await page.evaluate(
    (wanted) => (window as unknown as { axe: typeof axe }).axe.run(document, wanted),
    options,
  );
  const faults = violations.flatMap(({ id, nodes }) =>
    nodes.flatMap(({ html, any }) => {
      const { fgColor, bgColor } = any[0]?.data ?? {};
      const colors = `${fgColor} on ${bgColor}`;
      return givenColors.includes(colors) ? [] : `${id}, ${fgColor ? colors : ''} ${html}`;
    }),
  );
  return [...faults, ...(await buttonsOutOfReach())].map((fault) => `${sign}: ${fault}`);
}

test('whoever hears or barely sees the screens can use them', async () => {
  const { page, world } = journey;
  seedSampleWorld(world);
  const faults: string[] = [];
  const press = (name: string | RegExp) => page.getByRole('button', { name }).last().click();
  const back = () => page.getByLabel('Return').last().click();
  const judge = async (sign: string) => faults.push(...(await faultsWith(sign)));

  await journey.startApp();
  await judge('Disagree');
  await agreeToTerms(journey);
  await judge('Welcome to Quillmarsh');
  // This phone has signed in before, and so begins with the country of its number.
  await enterCode(journey, await requestSmsCode(journey, '13800000001'));
  await judge('Holiday home');
  await press('Add a Device');
  await judge('Scan');
  world.phone.emit('BackKey', 'press');
  await page.getByRole('tab', { name: 'Me', exact: true }).click();
  await judge('138****0001');
  await press('Sign Out');
  await judge('Cancel');
  // Nobody gets below the question, and after it they are where they were.
  expect(await page.getByRole('tab').count()).toBe(0);
  await press('Cancel');
  await page.locator('*:focus', { hasText: 'Sign Out' }).waitFor();
  await press(/^Personal Information/);
  await judge('Nickname');
  await back();
  await press('Feedback');
  await judge('Submit');
  await back();

  await page.getByRole('tab', { name: 'Home' }).click();
  await press(/^Front door/);
  await judge('Live View');
  await press(/^Users/);
  await judge('Share');
  await press('Me');
  await judge('Me');
  await back();
  await back();
  await press(/^Theme/);
  await press(/^Selected Theme/);
  await judge('Hills');
  await back();
  await back();
  await press('Temporary Password');
  await press('创建临时密码');
  await judge('5');
  await press('Cancel');
  await back();
  await press('More');
  await judge('ALARM');
  await press('Select Time');
  await judge('OK');
  await press('Cancel');
  await back();
  await back();

  await press(/^Living-room air/);
  await judge('Connected');
  await press(/^Settings/);
  await judge('Language');
  expect(faults).toEqual([]);
});
