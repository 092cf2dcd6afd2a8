/*
 * Checks the feedback store against a simulated world. The first test covers the length rule,
 * which is decided at once and without any request. The second sends feedback with and without the
 * log until the daily limit is reached, and checks what the user is told and where the app goes.
 */
import { Config } from '@orsel/foundation/session/Config';
import { clearCache } from '@orsel/foundation/session/clearCache';
import { strings } from '@orsel/i18n/strings';
import { openStore } from '@orsel/testing/openStore';
import { simulatedWorld } from '@simulator/testing';
import { when } from 'mobx';
import { FeedbackPageStore } from './FeedbackPageStore';

const simulated = simulatedWorld();
afterEach(clearCache);

test.each([
  [' \n\t\u3000', strings('feedbackPage.noContentErrorMsg')],
  ['  four  ', strings('feedbackPage.littleContentErrorMsg')],
  ['f i v e !', undefined],
])('%j is answered by: %s', (content, complaint) => {
  const store = new FeedbackPageStore();
  const { toast, popup, close } = openStore(store);
  store.changeContent(content);
  store.feedBack();
  if (complaint) {
    expect(toast()).toBe(complaint);
  }
  // Either a complaint or the popup appears, but not both.
  expect(popup() === undefined).toBe(complaint !== undefined);
  close();
});

test('feedback takes the log along when the user agrees, and is welcome five times a day', async () => {
  const { world } = simulated;
  Config.getInstance().setUserInfo(world.signIn(world.account('13800000001', { key: 'here' })));
  const store = new FeedbackPageStore();
  const { steps, toast, press, close } = openStore(store);
  const content = 'The door does not open when it rains.';
  const send = (answer: 'Yes' | 'No') => {
    store.changeContent(content);
    store.feedBack();
    press(
      strings(`feedbackPage.uploadLogPop${answer === 'Yes' ? 'Confirm' : 'Cancel'}ButtonTitle`),
    );
    // Picks the event by its text and returns it, so the caller can see whether a log address came
    // with it.
    return world.events.next('world', ({ text }) => text === content);
  };

  expect((await send('Yes')).address).toMatch(/^https/);
  expect((await send('No')).address).toBeUndefined();
  // Two submissions have gone through by now, and these three bring the count to the limit of
  // five.
  for (const _ of [3, 4, 5]) {
    await send('No');
  }
  await when(() => toast() === strings('feedbackPage.logUploadSuccessMsg'));
  // The text of the fifth submission is still in the store, so the sixth needs no typing.
  store.feedBack();
  press(strings('feedbackPage.uploadLogPopCancelButtonTitle'));
  await when(() => toast() === strings('errorMessage.feedbackMaxCountError'));
  // The refused sixth attempt keeps the text and stays on the page: five steps stand for the five
  // accepted submissions, each of which went back once.
  expect(store.feedbackContent).toBe(content);
  expect(steps).toHaveLength(5);
  close();
});
