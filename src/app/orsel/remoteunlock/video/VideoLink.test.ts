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

function startCall() {
  const store = new DoorPageStore();
  const { unmount } = openStore(store);
  const log: string[] = [];
  const link = new VideoLink(store, { onVideoFailure: (failure) => log.push(`no ${failure}`) });
  let notify: (event: VideoCallEvent) => void = () => undefined;
  jest.mocked(video.joinVideoCall).mockImplementation((_app, _channel, onEvent) => {
    notify = onEvent;
    return {
      muteMicrophone: (muted) => log.push(muted ? 'unheard' : 'heard'),
      muteSound: () => undefined,
      setVoicePitch: () => undefined,
      takeSnapshot: () => undefined,
      end: () => log.push('end'),
    };
  });
  link.begin({ token: 'token', name: 'door' });
  return { link, log, close: unmount, emit: (event: VideoCallEvent) => notify(event) };
}

const joined: VideoCallEvent = { type: 'joined' };
const picture: VideoCallEvent = { type: 'picture', userId: 1 };
const lockLeft: VideoCallEvent = { type: 'left', userId: 1 };
const reconnecting: VideoCallEvent = { type: 'reconnecting' };
const connected: VideoCallEvent = { type: 'connected' };
const otherPhonePicture: VideoCallEvent = { type: 'picture', userId: 100_002 };

/** Events by the second in which they arrive, then the expected failure and the second in which it occurs. */
test.each<[string, [number, VideoCallEvent][], string | undefined, number?]>([
  ['fails if the phone never joins', [], 'no join', 15],
  [
    'accepts a late join and a late picture',
    [
      [14, joined],
      [29, picture],
    ],
    undefined,
  ],
  ['fails if there is no picture', [[1, joined]], 'no picture', 30],
  [
    'ignores the picture of another phone',
    [
      [1, joined],
      [2, otherPhonePicture],
    ],
    'no picture',
    30,
  ],
  [
    'fails after the lock has left',
    [
      [1, joined],
      [2, picture],
      [50, lockLeft],
    ],
    'no lock',
    54,
  ],
  [
    'survives a short disconnection',
    [
      [1, joined],
      [2, picture],
      [40, reconnecting],
      [59, connected],
    ],
    undefined,
  ],
  [
    'fails if the second disconnection lasts too long',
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
])('%s', (_, events, expectedFailure, failureTime = 0) => {
  const { log, emit, close } = startCall();
  let actual: [string, number] | undefined;
  for (let second = 0; second < 100 && !actual; second += 1) {
    for (const [time, event] of events) {
      if (time === second) {
        emit(event);
      }
    }
    const failure = log.find((line) => line.startsWith('no '));
    actual = failure === undefined ? undefined : [failure, second];
    jest.advanceTimersByTime(1000);
  }
  expect(actual).toEqual(expectedFailure && [expectedFailure, failureTime]);
  close();
});

test('stays muted until there is a picture, and ends only once', () => {
  const { link, log, emit, close } = startCall();
  link.setMicrophone(true);
  emit(joined);
  expect(log).toEqual(['unheard']);
  emit(picture);
  expect(log.at(-1)).toBe('heard');
  link.end();
  link.end();
  close();
  jest.advanceTimersByTime(60_000);
  expect(log).toEqual(['unheard', 'heard', 'end']);
});

test('ends the previous call and notifies its listener when a new call begins', () => {
  const first = startCall();
  const second = startCall();
  expect(first.log).toEqual(['end', 'no phone']);
  first.close();
  expect(second.log).toEqual([]);
  expect(second.link.isOpen).toBe(true);
  second.close();
  expect(second.log).toEqual(['end']);
});
