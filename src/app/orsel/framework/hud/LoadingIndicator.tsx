import { IsExiting } from '@components/IsExiting';
import { PopupButtons } from '@components/PopupButtons';
import { PopupCard } from '@components/PopupCard';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import { useContext, useRef } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';

export const LoadingIndicator = observer(function LoadingIndicator({ loading }: LoadingProps) {
  const { message, canStopWaiting, isUncancellable, dismiss } = useFrozenWhileExiting(loading);
  return (
    <PopupCard label={message} style={styles.frame}>
      <View accessible role="progressbar" aria-label={message} style={styles.content}>
        <ActivityIndicator size="large" color={COLOR.COLOR_2550F7} />
        <Text style={[textStyles.detail, styles.message]}>{message}</Text>
      </View>
      {canStopWaiting && (
        <PopupButtons
          buttons={[
            {
              title: strings(isUncancellable ? 'common.dontWaitTxt' : 'common.cancelTxt'),
              onPress: dismiss,
            },
          ]}
        />
      )}
    </PopupCard>
  );
});

/** Keeps the last state during the exit animation, when nothing is pending any more. */
function useFrozenWhileExiting({
  message,
  canStopWaiting,
  isUncancellable,
  dismiss,
}: LoadingState): LoadingState {
  const isExiting = useContext(IsExiting);
  const lastState = useRef<LoadingState>(undefined);
  if (!isExiting || !lastState.current) {
    lastState.current = { message, canStopWaiting, isUncancellable, dismiss };
  }
  return lastState.current;
}

interface LoadingState {
  readonly message: string;
  /** True if the user can stop waiting. */
  readonly canStopWaiting: boolean;
  /** True if the work continues when the user stops waiting. The button then says "Don't wait". */
  readonly isUncancellable: boolean;
  readonly dismiss: () => void;
}

interface LoadingProps {
  loading: LoadingState;
}

const styles = StyleSheet.create({
  frame: { width: 'auto', minWidth: 140, maxWidth: '70%' },
  content: { alignItems: 'center', paddingHorizontal: 20, paddingVertical: 20, gap: 12 },
  message: { textAlign: 'center' },
});
