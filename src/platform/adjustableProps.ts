import type { ViewProps } from 'react-native';

interface Adjustable {
  name: string;
  value: string | undefined;
  onStep: (by: 1 | -1) => void;
}

/**
 * Makes the screen reader treat a view and its children as one control. Swiping up or down changes its value.
 */
export const adjustableProps = ({ name, value, onStep }: Adjustable): ViewProps => ({
  accessible: true,
  // iOS doesn't support this value in `role`.
  accessibilityRole: 'adjustable',
  accessibilityLabel: name,
  accessibilityValue: { text: value },
  accessibilityActions: [{ name: 'increment' }, { name: 'decrement' }],
  onAccessibilityAction: ({ nativeEvent }) =>
    onStep(nativeEvent.actionName === 'increment' ? 1 : -1),
});
