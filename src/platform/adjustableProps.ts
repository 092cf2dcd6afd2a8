import type { ViewProps } from 'react-native';

interface Adjustable {
  name: string;
  value: string | undefined;
  onStep: (by: 1 | -1) => void;
}

/**
 * For a view that the screen reader is to take as one thing, whatever lies in it: a stroke up or down
 * changes its value.
 */
export const adjustableProps = ({ name, value, onStep }: Adjustable): ViewProps => ({
  accessible: true,
  // An iPhone doesn't know the same as a `role`.
  accessibilityRole: 'adjustable',
  accessibilityLabel: name,
  accessibilityValue: { text: value },
  accessibilityActions: [{ name: 'increment' }, { name: 'decrement' }],
  onAccessibilityAction: ({ nativeEvent }) =>
    onStep(nativeEvent.actionName === 'increment' ? 1 : -1),
});
