/** @jest-environment jsdom */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { useState } from 'react';
import { CacheImage } from './CacheImage';
import { CacheImageReTry } from './CacheImageReTry';
import { HttpImage } from './HttpImage';

/**
 * Holds the props of the picture rendered last, so that a test can fire its callbacks, and counts
 * how many pictures were mounted.
 */
const mockPicture = { loadCount: 0, onLoad: () => {}, onError: () => {} };

// Jest moves this call above the imports, so the factory may only use outer variables whose names
// start with `mock`, and it gets React by itself.
jest.mock('@platform/picture', () => {
  const { useEffect } = jest.requireActual<typeof import('react')>('react');
  return {
    Picture: (props: { onLoad: () => void; onError: () => void }) => {
      Object.assign(mockPicture, props);
      // Runs once per mount, not per render. `RemoteImage` gives the picture a new key for each
      // attempt, so a retry raises the count.
      useEffect(() => {
        mockPicture.loadCount += 1;
      }, []);
      return null;
    },
  };
});

const mockNetwork = { isConnected: true, reconnect: () => {} };

// Subscribing replaces `reconnect`, which lets a test report a restored connection to the listener
// added last.
jest.mock('@platform/connectivity', () => ({
  fetchConnectivity: async () => mockNetwork,
  addConnectivityListener: (handler: (state: object) => void) => {
    mockNetwork.reconnect = () => handler({ isConnected: true });
    return () => undefined;
  },
}));

const fail = () => act(() => mockPicture.onError());
const advance = (milliseconds: number) => act(() => jest.advanceTimersByTime(milliseconds));

beforeEach(() => {
  jest.useFakeTimers();
  mockPicture.loadCount = 0;
});
afterEach(() => jest.useRealTimers());

test('tries to load a photo three times, two seconds apart, and stops after unmounting', () => {
  const source = { uri: 'https://cloud.example/door.jpg' };
  const { unmount } = render(<CacheImageReTry source={source} />);
  fail();
  // One millisecond before the delay ends there must be no second attempt yet.
  advance(1999);
  expect(mockPicture.loadCount).toBe(1);
  advance(1);
  expect(mockPicture.loadCount).toBe(2);
  fail();
  advance(2000);
  // The third failure uses up the attempts, so even ten more seconds leave the count at 3.
  fail();
  advance(10_000);
  expect(mockPicture.loadCount).toBe(3);
  unmount();

  // Mounting raises the count to 4. The failure arrives after unmounting and must not start a
  // fifth load.
  render(<CacheImageReTry source={source} />).unmount();
  fail();
  advance(10_000);
  expect(mockPicture.loadCount).toBe(4);
});

test('reloads a failed picture when the network is back', async () => {
  mockNetwork.isConnected = false;
  const { unmount } = render(<CacheImage source={{ uri: 'https://cloud.example/lock.png' }} />);
  fail();
  // Lets pending promises settle, such as that of the mocked `fetchConnectivity`, before the
  // network returns.
  await act(async () => undefined);
  act(() => mockNetwork.reconnect());
  expect(mockPicture.loadCount).toBe(2);
  unmount();
});

interface RowProps {
  imageUrl: string;
  onPress: () => void;
  onFailure: () => void;
}

/** Re-renders after each failure, as the rows of a list do. */
function Row({ imageUrl, onPress, onFailure }: RowProps) {
  const [, setCount] = useState(0);
  const onError = () => {
    onFailure();
    setCount((count) => count + 1);
  };
  return <HttpImage label="photo" imageUrl={imageUrl} onPress={onPress} onError={onError} />;
}

test('makes an image pressable after loading, and reports each failure once', () => {
  const onPress = jest.fn();
  const failures: string[] = [];
  const row = (imageUrl: string) => (
    <Row imageUrl={imageUrl} onPress={onPress} onFailure={() => failures.push(imageUrl)} />
  );
  const press = () => fireEvent.click(screen.getByLabelText('photo'));

  // An empty address fails without any picture being mounted. The failure re-renders the row with
  // a new `onError`, which must not lead to a second report.
  const { rerender } = render(row(''));
  expect(failures).toEqual(['']);
  rerender(row('https://cloud.example/a.jpg'));
  press();
  expect(onPress).not.toHaveBeenCalled();
  act(() => mockPicture.onLoad());
  press();
  expect(onPress).toHaveBeenCalledTimes(1);
  // The image was pressable with the first address. Once the second one has failed, a press must
  // have no effect, so the count stays at 1.
  rerender(row('https://cloud.example/b.jpg'));
  fail();
  press();
  expect(failures).toEqual(['', 'https://cloud.example/b.jpg']);
  expect(onPress).toHaveBeenCalledTimes(1);
});
