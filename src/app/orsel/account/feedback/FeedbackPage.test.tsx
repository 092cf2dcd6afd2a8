/** @jest-environment ./src/app/orsel/testing/drawing.cjs */
import { errorCodes } from '@orsel/foundation/constants/errorCodes';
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
])('sends the feedback %s', async (_, answer, log) => {
  const { world, write, press, shows, steps } = await open();
  await write(text);
  await press(submit);
  await press(answer);
  await shows(strings('feedbackPage.logUploadSuccessMsg'));
  const received = await world.events.next('world', (event) => event.text === text);
  expect(received.url).toEqual(log);
  expect(steps).toEqual([['goBack']]);
});

test("keeps the text if it is too short or can't be sent", async () => {
  const { world, write, press, shows, steps } = await open();
  await write('  four  ');
  await press(submit);
  await shows(strings('feedbackPage.littleContentErrorMsg'));

  faults(world).set('APP_FEEDBACK', { code: errorCodes.ERROR_HTTP_FEEDBACK_MAX_COUNT });
  await write(text);
  await press(submit);
  await press(withoutLog);
  await shows(strings('errorMessage.feedbackMaxCountError'));
  expect(screen.getByDisplayValue(text)).toBeTruthy();
  expect(steps).toEqual([]);
});
