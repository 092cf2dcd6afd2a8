import { PushPairing } from './PushPairing';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

const report = { result: 0, optType: 2, userId: 1, userName: '', themeName: '' };

/** What comes when, in milliseconds, and the news made of it: with the reports by their place. */
test.each([
  ['0 report, 2000 lists', ['2000: 1']],
  ['0 lists, 1000 report', ['3000: 1']],
  ['0 report', ['3000: 1']],
  ['0 lists, 2000 lists', ['5000: ']],
  ['0 report, 10 report, 20 lists', ['20: 1,2']],
  ['0 urgent, 100 lists', ['0: 1', '3100: ']],
])('%s', (messages, news) => {
  const start = Date.now();
  const now = () => Date.now() - start;
  const heard: string[] = [];
  const pairing = new PushPairing(
    (milliseconds, work) => {
      const timer = setTimeout(work, milliseconds);
      return () => clearTimeout(timer);
    },
    (reports) => heard.push(`${now()}: ${reports.map(({ themeId }) => themeId)}`),
  );
  let count = 0;
  for (const [time, message] of messages.split(', ').map((text) => text.split(' '))) {
    jest.advanceTimersByTime(Number(time) - now());
    if (message === 'lists') {
      pairing.hearOfLists();
    } else {
      count += 1;
      pairing.hear({ ...report, themeId: count }, message === 'urgent');
    }
  }
  jest.advanceTimersByTime(20_000);
  expect(heard).toEqual(news);
});
