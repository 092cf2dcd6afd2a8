/*
 * Lists the steps of an operation vertically, each with a mark and a title, and connects the marks
 * with a line. Everything is derived from comparing the index of a step with `current`: lower ones
 * are done, the equal one is running or has failed, and higher ones are still to come. The title
 * of the current step is also announced to screen readers.
 */
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { Icon } from './Icon';
import { Text } from './Text';
import { textStyles } from './textStyles';
import { useAnnounceForAccessibility } from './useAnnounceForAccessibility';

interface StepsProps {
  /**
   * Titles serve as React keys, so they must differ.
   */
  titles: readonly string[];
  /** Index of the current step, or the number of steps if all are done. */
  current: number;
  /**
   * Affects only the current step. It has no effect once `current` equals the number of steps.
   */
  hasFailed?: boolean;
  isOnDark?: boolean;
}

/** The progress of an operation with several steps. */
export function Steps({ titles, current, hasFailed = false, isOnDark = false }: StepsProps) {
  const color = isOnDark ? COLOR.COLOR_WHITE : COLOR.COLOR_333333;
  const futureColor = isOnDark ? COLOR.COLOR_B4B4B4 : COLOR.COLOR_747474;
  // When all steps are done, `titles[current]` is undefined and the last title is used: with three
  // titles, a `current` of 3 gives the third.
  useAnnounceForAccessibility(titles[current] ?? titles.at(-1));
  // With three titles and a `current` of 1, the first step has a check and a green line, the
  // second a spinner and a grey line, and the third an empty circle without a line.
  return (
    <View role="list">
      {titles.map((title, index) => (
        <View
          key={title}
          role="listitem"
          aria-current={index === current}
          style={[styles.step, index < titles.length - 1 && styles.notLast]}
        >
          <View style={styles.rail}>
            <Mark
              isDone={index < current}
              isCurrent={index === current}
              hasFailed={hasFailed}
              spinnerColor={isOnDark ? COLOR.COLOR_WHITE : COLOR.COLOR_2550F7}
            />
            {index < titles.length - 1 && (
              <View style={[styles.line, index < current && styles.doneLine]} />
            )}
          </View>
          <Text
            style={[
              textStyles.body,
              styles.title,
              { color: index > current ? futureColor : color },
              hasFailed && index === current && styles.failed,
            ]}
          >
            {title}
          </Text>
        </View>
      ))}
    </View>
  );
}

interface MarkProps {
  isDone: boolean;
  isCurrent: boolean;
  hasFailed: boolean;
  spinnerColor: string;
}

function Mark({ isDone, isCurrent, hasFailed, spinnerColor }: MarkProps) {
  if (isDone) {
    return <Icon name="checkCircle" color={COLOR.COLOR_38A64F} />;
  }
  if (!isCurrent) {
    return <Icon name="circleOutline" color={COLOR.COLOR_B7B7B7} />;
  }
  return hasFailed ? (
    <Icon name="closeCircle" color={COLOR.COLOR_DA1111} />
  ) : (
    <ActivityIndicator color={spinnerColor} style={styles.spinner} />
  );
}

/**
 * `line` fills the height left in the rail. Beside a one-line title, the minimum of 52 less 4
 * padding, the 24 high spinner, a gap of 4 and a margin of 4 leaves it 16.
 */
const styles = StyleSheet.create({
  step: { flexDirection: 'row', gap: 12 },
  notLast: { minHeight: 52, paddingBottom: 4 },
  rail: { width: 24, alignItems: 'center', gap: 4 },
  line: {
    flex: 1,
    width: 2,
    marginBottom: 4,
    borderRadius: 1,
    backgroundColor: COLOR.COLOR_E7E7E7,
  },
  doneLine: { backgroundColor: COLOR.COLOR_38A64F },
  spinner: { width: 24, height: 24 },
  title: { flex: 1 },
  failed: { color: COLOR.COLOR_DA1111 },
});
