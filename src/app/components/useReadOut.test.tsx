/** @jest-environment ./src/app/orsel/testing/drawing.cjs */
import { readOut } from '@platform/screenReader';
import { NavigationContext } from '@react-navigation/native';
import { render } from '@testing-library/react';
import type { ComponentProps } from 'react';
import { LiveText } from './LiveText';

jest.mock('@platform/screenReader', () => ({ readOut: jest.fn() }));

type Navigation = ComponentProps<typeof NavigationContext>['value'];

test('a text is read out when it comes and when it changes, but not from below another screen', () => {
  let isFocused = true;
  const screen = (state: string) => (
    <NavigationContext value={{ isFocused: () => isFocused } as Navigation}>
      <LiveText>{state}</LiveText>
    </NavigationContext>
  );
  const { rerender } = render(screen('Connecting'));
  rerender(screen('Connecting'));
  rerender(screen('Connected'));
  isFocused = false;
  rerender(screen('Shutting down'));
  expect(jest.mocked(readOut).mock.calls).toEqual([['Connecting'], ['Connected']]);
});
