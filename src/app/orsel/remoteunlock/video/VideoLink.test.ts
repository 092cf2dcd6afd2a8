import { BasePageStore } from '@orsel/framework/BasePageStore';
import { freezeTime } from '@orsel/testing/fakeTime';
import { openStore } from '@orsel/testing/openStore';
import * as video from '@platform/video';
import type { VideoCallEvent } from '@platform/video.types';
import { VideoLink } from './VideoLink';

jest.mock('@platform/video', () => ({ joinVideoCall: jest.fn() }));

class DoorPageStore extends BasePageStore {
  readonly name = 'DoorPageStore';
}

beforeEach(freezeTime);
afterEach(() => jest.useRealTimers());

function begin() {
  const store = new DoorPageStore();
  const { close } = openStore(store);
  const log: string[] = [];
  const link = new VideoLink(store, { onVideoFailure: (what) => log.push(`no ${what}`) });
  let hear: (news: VideoCallEvent) => void = () => undefined;
  jest.mocked(video.joinVideoCall).mockImplementation((_app, _channel, hears) => {
    hear = hears;
    return {
      muteMicrophone: (muted) => log.push(muted ? 'unheard' : 'heard'),
      muteSound: () => undefined,
      setVoicePitch: () => undefined,
      takeSnapshot: () => undefined,
      end: () => log.push('end'),
    };
  });
  link.begin({ token: 'token', name: 'door' });
  return { link, log, close, hear: (news: VideoCallEvent) => hear(news) };
}

const joined: VideoCallEvent = { type: 'joined' };
const picture: VideoCallEvent = { type: 'picture', userId: 1 };
const lockLeft: VideoCallEvent = { type: 'left', userId: 1 };
const reconnecting: VideoCallEvent = { type: 'reconnecting' };
const connected: VideoCallEvent = { type: 'connected' };
const someone: VideoCallEvent = { type: 'picture', userId: 100_002 };

/** News by the second in which they come, and what breaks when, if anything does. */
test.each<[string, [number, VideoCallEvent][], string | undefined, number?]>([
  ['never joins', [], 'no join', 15],
  [
    'joins late, and has a picture later',
    [
      [14, joined],
      [29, picture],
    ],
    undefined,
  ],
  ['has no picture', [[1, joined]], 'no picture', 30],
  [
    'sees only another phone',
    [
      [1, joined],
      [2, someone],
    ],
    'no picture',
    30,
  ],
  [
    'is left by the lock',
    [
      [1, joined],
      [2, picture],
      [50, lockLeft],
    ],
    'no lock',
    54,
  ],
  [
    'is cut off, and finds back',
    [
      [1, joined],
      [2, picture],
      [40, reconnecting],
      [59, connected],
    ],
    undefined,
  ],
  [
    'is cut off twice, the second time for good',
    [
      [1, joined],
      [2, picture],
      [40, reconnecting],
      [50, connected],
      [55, reconnecting],
    ],
    'no phone',
    75,
  ],
])('a phone that %s', (_, news, breakdown, when = 0) => {
  const { log, hear, close } = begin();
  let broken: [string, number] | undefined;
  for (let second = 0; second < 100 && !broken; second += 1) {
    for (const [time, one] of news) {
      if (time === second) {
        hear(one);
      }
    }
    const found = log.find((line) => line.startsWith('no '));
    broken = found === undefined ? undefined : [found, second];
    jest.advanceTimersByTime(1000);
  }
  expect(broken).toEqual(breakdown && [breakdown, when]);
  close();
});

test('nobody is heard before there is a picture, and the link ends once', () => {
  const { link, log, hear, close } = begin();
  link.setMicrophone(true);
  hear(joined);
  expect(log).toEqual(['unheard']);
  hear(picture);
  expect(log.at(-1)).toBe('heard');
  link.end();
  link.end();
  close();
  jest.advanceTimersByTime(60_000);
  expect(log).toEqual(['unheard', 'heard', 'end']);
});

test('a call that begins ends the one before, whose screen hears of it and may close later', () => {
  const first = begin();
  const second = begin();
  expect(first.log).toEqual(['end', 'no phone']);
  first.close();
  expect(second.log).toEqual([]);
  expect(second.link.hasBegun).toBe(true);
  second.close();
  expect(second.log).toEqual(['end']);
});
