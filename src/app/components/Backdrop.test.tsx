/** @jest-environment jsdom */
import { act, render, screen } from '@testing-library/react';
import { Activity } from 'react';
import { Animated, Text } from 'react-native';
import { Backdrop } from './Backdrop';

let mockKeyboardHeight = (_height: number) => {};
jest.mock('@platform/keyboard', () => ({
  addKeyboardHeightListener: (onHeight: typeof mockKeyboardHeight) => {
    mockKeyboardHeight = onHeight;
    return () => undefined;
  },
}));

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('briefly blocks taps and resets the keyboard height when a hidden popup reappears', () => {
  const opacity = new Animated.Value(1);
  const draw = (mode: 'visible' | 'hidden') => (
    <Activity mode={mode}>
      <Backdrop opacity={opacity}>
        <Text>Open the door?</Text>
      </Backdrop>
    </Activity>
  );
  const { rerender } = render(draw('visible'));
  const readState = () => {
    const { paddingBottom } = getComputedStyle(screen.getByRole('dialog', { hidden: true }));
    const { pointerEvents } = getComputedStyle(screen.getByText('Open the door?'));
    return { paddingBottom, acceptsTouches: pointerEvents !== 'none' };
  };
  const initialState = readState();
  expect(initialState.acceptsTouches).toBe(false);
  act(() => {
    jest.advanceTimersByTime(350);
    mockKeyboardHeight(300);
  });
  expect(readState()).toEqual({ paddingBottom: '300px', acceptsTouches: true });

  rerender(draw('hidden'));
  rerender(draw('visible'));
  expect(readState()).toEqual(initialState);
});
