/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
import { announceForAccessibility } from '@platform/screenReader';
import { NavigationContext } from '@react-navigation/native';
import { render } from '@testing-library/react';
import type { ComponentProps } from 'react';
import { Animated } from 'react-native';
import { Backdrop } from './Backdrop';
import { LiveText } from './LiveText';

// Replaces the platform's announcement with a mock that records the texts.
jest.mock('@platform/screenReader', () => ({ announceForAccessibility: jest.fn() }));

// Both tests share the mock, so calls from the first would otherwise show up in the second.
beforeEach(() => jest.mocked(announceForAccessibility).mockClear());

/**
 * Derived from the provider's `value` prop. The cast below lets a stub with only `isFocused` stand
 * in for a whole navigation object.
 */
type Navigation = ComponentProps<typeof NavigationContext>['value'];

test('announces a text on mount and on change, unless another screen covers it', () => {
  // Read when `isFocused()` is called, so assigning it later changes the answer without a new
  // mount.
  let isFocused = true;
  const screenWithText = (text: string) => (
    <NavigationContext value={{ isFocused: () => isFocused } as Navigation}>
      <LiveText>{text}</LiveText>
    </NavigationContext>
  );
  const { rerender } = render(screenWithText('Connecting'));
  rerender(screenWithText('Connecting'));
  rerender(screenWithText('Connected'));
  isFocused = false;
  rerender(screenWithText('Shutting down'));
  // The unchanged second render and the text rendered without focus must both be absent from the
  // calls.
  expect(jest.mocked(announceForAccessibility).mock.calls).toEqual([['Connecting'], ['Connected']]);
});

test('announces a countdown once, and then the text that replaces it', () => {
  const opacity = new Animated.Value(1);
  const popup = (label: string) => (
    <Backdrop label={label} opacity={opacity}>
      {null}
    </Backdrop>
  );
  const { rerender } = render(popup('Ends in 10 s'));
  // Only the number differs from the previous label, so this render must not add an announcement.
  rerender(popup('Ends in 9 s'));
  rerender(popup('The lock is lost'));
  expect(jest.mocked(announceForAccessibility).mock.calls).toEqual([
    ['Ends in 10 s'],
    ['The lock is lost'],
  ]);
});
