import { Leaving } from '@components/IsExiting';
import { PopupButtons } from '@components/PopupButtons';
import { PopupCard } from '@components/PopupCard';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import { useContext, useRef } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';

/** Says what is on its way and, once that takes long, lets the user go on without it. */
export const LoadingIndicator = observer(function LoadingIndicator({ waiting }: LoadingProps) {
  const { message, canBeLeft, isOrder, leave } = useLastLook(waiting);
  return (
    <PopupCard label={message} style={styles.frame}>
      <View accessible role="progressbar" aria-label={message} style={styles.content}>
        <ActivityIndicator size="large" color={COLOR.COLOR_2550F7} />
        <Text style={[textStyles.detail, styles.message]}>{message}</Text>
      </View>
      {canBeLeft && (
        <PopupButtons
          buttons={[
            { title: strings(isOrder ? 'common.dontWaitTxt' : 'common.cancelTxt'), onPress: leave },
          ]}
        />
      )}
    </PopupCard>
  );
});

/** While it fades away, nothing is awaited any more; it goes as it was. */
function useLastLook({ message, canBeLeft, isOrder, leave }: Look): Look {
  const isLeaving = useContext(Leaving);
  const look = useRef<Look>(undefined);
  if (!isLeaving || !look.current) {
    look.current = { message, canBeLeft, isOrder, leave };
  }
  return look.current;
}

interface Look {
  readonly message: string;
  readonly canBeLeft: boolean;
  readonly isOrder: boolean;
  readonly leave: () => void;
}

interface LoadingProps {
  waiting: Look;
}

const styles = StyleSheet.create({
  frame: { width: 'auto', minWidth: 140, maxWidth: '70%' },
  content: { alignItems: 'center', paddingHorizontal: 20, paddingVertical: 20, gap: 12 },
  message: { textAlign: 'center' },
});
