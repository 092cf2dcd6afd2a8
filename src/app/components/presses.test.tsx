/** @jest-environment ./src/app/orsel/testing/jsdomEnvironment.cjs */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { Button } from './Button';
import { SwitchCell } from './SwitchCell';

// Fake timers let the test skip the delay before the spinner without really waiting.
beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test.each(['Save', 'Sound'])(
  '"%s" ignores further presses and shows a spinner until its operation has finished',
  async (name) => {
    // Gets one entry per started operation, so its length counts the presses that were accepted.
    const resolvers: (() => void)[] = [];
    const startWork = () => new Promise<void>((end) => resolvers.push(end));
    render(
      <>
        <Button title="Save" onPress={startWork} />
        <SwitchCell title="Sound" subTitle="Of the keys" value onValueChange={startWork} />
      </>,
    );
    // Searches again on each call, so it can't return an outdated element.
    const target = () => screen.getByRole(name === 'Save' ? 'button' : 'switch', { name });
    fireEvent.click(target());
    fireEvent.click(target());
    expect(resolvers).toHaveLength(1);
    expect(screen.queryByRole('progressbar')).toBeNull();
    act(() => jest.advanceTimersByTime(400));
    expect(screen.getByRole('progressbar')).toBeTruthy();

    // The async `act` also runs the promise callbacks and the resulting render before the next
    // check.
    await act(async () => resolvers[0]?.());
    expect(screen.queryByRole('progressbar')).toBeNull();
    fireEvent.click(target());
    expect(resolvers).toHaveLength(2);
  },
);
