import { Button } from '@components/Button';
import { Icon, type IconName } from '@components/Icon';
import { LiveText } from '@components/LiveText';
import { textStyles } from '@components/textStyles';
import { useEnterExitAnimation } from '@components/useEnterExitAnimation';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { strings } from '@orsel/i18n/strings';
import { ActivityIndicator, Animated, StyleSheet, View } from 'react-native';

/** What stands where there is nothing to show. */
export interface EmptyState {
  /** What there is none of, or what could not be had; a failure has a text of its own. */
  text?: string;
  icon?: IconName;
  /** A way on from there: adding the first one, for example. */
  action?: { title: string; onPress: () => unknown };
}

interface StateViewProps extends EmptyState {
  state: 'loading' | 'failed' | 'empty';
  /** After a failure. */
  onRetry?: () => unknown;
}

/** Stands where content would: it is on its way, could not be fetched, or there is none. */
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
    <View style={styles.place}>
      {shownIcon && <Icon name={shownIcon} size={48} color={COLOR.COLOR_A3A3A3} />}
      {shownText !== undefined && (
        <LiveText style={[textStyles.detail, styles.text]}>{shownText}</LiveText>
      )}
      {button && (
        <View style={styles.way}>
          {/* Another way on doesn't wait for the last one. */}
          <Button key={button.title} kind="quiet" {...button} />
        </View>
      )}
    </View>
  );
}

/** Milliseconds in which most answers come: an indicator would only flash. */
const LOADING_DELAY_MS = 300;

function Loading() {
  const opacity = useEnterExitAnimation(200, LOADING_DELAY_MS);
  return (
    <Animated.View
      accessible
      role="progressbar"
      aria-label={strings('common.hubLoadingTitle')}
      style={[styles.place, { opacity }]}
    >
      <ActivityIndicator color={COLOR.COLOR_A3A3A3} />
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  // As high in each state, so that little moves when one follows another.
  place: {
    flexGrow: 1,
    minHeight: 200,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 12,
    padding: 24,
  },
  text: { maxWidth: 280, textAlign: 'center' },
  way: { minWidth: 160, marginTop: 4 },
});
