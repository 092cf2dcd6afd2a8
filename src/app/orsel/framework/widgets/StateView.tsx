import { Button } from '@components/Button';
import { Icon, type IconName } from '@components/Icon';
import { LiveText } from '@components/LiveText';
import { textStyles } from '@components/textStyles';
import { useEnterExitAnimation } from '@components/useEnterExitAnimation';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { strings } from '@orsel/i18n/strings';
import { ActivityIndicator, Animated, StyleSheet, View } from 'react-native';

export interface EmptyState {
  text?: string;
  icon?: IconName;
  action?: { title: string; onPress: () => unknown };
}

interface StateViewProps extends EmptyState {
  state: 'loading' | 'failed' | 'empty';
  onRetry?: () => unknown;
}

/** Replaces content that is loading, failed to load or is empty. */
export function StateView({ state, text, icon, action, onRetry }: StateViewProps) {
  if (state === 'loading') {
    return <Loading />;
  }
  const hasFailed = state === 'failed';
  const shownText = text ?? (hasFailed ? strings('common.getDataFailPopContent') : undefined);
  const button =
    hasFailed && onRetry ? { title: strings('common.retryTxt'), onPress: onRetry } : action;
  const shownIcon = icon ?? (hasFailed ? 'cloudOffOutline' : undefined);
  return (
    <View style={styles.container}>
      {shownIcon && <Icon name={shownIcon} size={48} color={COLOR.COLOR_A3A3A3} />}
      {shownText !== undefined && (
        <LiveText style={[textStyles.detail, styles.text]}>{shownText}</LiveText>
      )}
      {button && (
        <View style={styles.button}>
          {/* The key resets the pending state when another button replaces this one. */}
          <Button key={button.title} kind="quiet" {...button} />
        </View>
      )}
    </View>
  );
}

/** Prevents the indicator from flashing for fast responses. */
const LOADING_DELAY_MS = 300;

function Loading() {
  const opacity = useEnterExitAnimation(200, LOADING_DELAY_MS);
  return (
    <Animated.View
      accessible
      role="progressbar"
      aria-label={strings('common.hubLoadingTitle')}
      style={[styles.container, { opacity }]}
    >
      <ActivityIndicator color={COLOR.COLOR_A3A3A3} />
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  // The same height in all states, to prevent a layout shift.
  container: {
    flexGrow: 1,
    minHeight: 200,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 12,
    padding: 24,
  },
  text: { maxWidth: 280, textAlign: 'center' },
  button: { minWidth: 160, marginTop: 4 },
});
