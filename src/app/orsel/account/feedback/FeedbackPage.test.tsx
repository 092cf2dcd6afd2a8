/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { strings } from '@orsel/i18n/strings';
import { openScreen } from '@orsel/testing/openScreen';
import { setCurrentUser } from '@orsel/testing/setCurrentUser';
import { faults } from '@simulator/cloud/Faults';
import { simulatedWorld } from '@simulator/testing';
import { screen } from '@testing-library/react';
import { FeedbackPage } from './FeedbackPage';

const simulated = simulatedWorld();
const text = 'The door sings when it rains.';
const submit = strings('feedbackPage.submitButtonTitle');
const withLog = strings('feedbackPage.uploadLogPopConfirmButtonTitle');
const withoutLog = strings('feedbackPage.uploadLogPopCancelButtonTitle');

async function open() {
  const { world } = simulated;
  await setCurrentUser(world.signIn(world.account('13800000001')));
  return { world, ...openScreen(FeedbackPage, {}) };
}

test.each([
  ['with the log', withLog, expect.stringMatching(/^https/)],
  ['without the log', withoutLog, undefined],
])('sends the feedback %s', async (_, answer, logUrl) => {
  const { world, typeText, press, waitForText, navigationCalls } = await open();
  await typeText(text);
  await press(submit);
  await press(answer);
  await waitForText(strings('feedbackPage.logUploadSuccessMsg'));
  const received = await world.events.next('world', (event) => event.text === text);
  expect(received.url).toEqual(logUrl);
  expect(navigationCalls).toEqual([['goBack']]);
});

test('names the sender, even if another user signs in while the log is being uploaded', async () => {
  const { world, typeText, press } = await open();
  faults(world).set('GET_UPLOAD_LOG_OSS_TOKEN', { delay: 100 });
  await typeText(text);
  await press(submit);
  await press(withLog);
  clearCache(); // signs out
  await setCurrentUser(world.signIn(world.account('13800000002')));
  const { title } = await world.events.next('world', (event) => event.text === text);
  expect(title).toContain('13800000001');
});

test("keeps the text if it is too short or can't be sent", async () => {
  const { world, typeText, press, waitForText, navigationCalls } = await open();
  await typeText('  four  ');
  await press(submit);
  await waitForText(strings('feedbackPage.littleContentErrorMsg'));

  faults(world).set('APP_FEEDBACK', { code: errorCodes.ERROR_HTTP_FEEDBACK_MAX_COUNT });
  await typeText(text);
  await press(submit);
  await press(withoutLog);
  await waitForText(strings('errorMessage.feedbackMaxCountError'));
  expect(screen.getByDisplayValue(text)).toBeTruthy();
  expect(navigationCalls).toEqual([]);
});
