import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { StyleSheet, View } from 'react-native';
import type { VisitState } from '../outcomes';

interface Caption {
  readonly text: string;
  readonly color?: string;
}

const failed: Caption = { text: '远程开锁失败', color: COLOR.COLOR_F15B5B };

/** The states that are missing here are either failures or never shown. */
const captions: Readonly<Partial<Record<VisitState, Caption>>> = {
  waiting: { text: '呼叫已接通，是否开锁？' },
  answering: { text: '远程开锁中...', color: COLOR.COLOR_198CFE },
  opened: { text: '远程开锁成功', color: COLOR.COLOR_38A64F },
  refused: { text: '已拒绝远程开锁请求', color: COLOR.COLOR_F15B5B },
  timedOut: { text: '远程开锁超时', color: COLOR.COLOR_F15B5B },
};

export const captionOf = (state: VisitState): Caption => captions[state] ?? failed;

interface VisitCaptionProps {
  state: VisitState;
  /** Seconds until the screen closes. */
  timeLeft?: number;
}

export function VisitCaption({ state, timeLeft }: VisitCaptionProps) {
  const { text, color } = captionOf(state);
  return (
    <View style={[styles.caption, { backgroundColor: color ?? COLOR.COLOR_4A4A4A }]}>
      <Text style={[textStyles.body, styles.text, !color && styles.onGrey]}>
        {timeLeft === undefined ? text : `${text}(${timeLeft}s)`}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  caption: { alignSelf: 'center', borderRadius: 20, paddingVertical: 8, paddingHorizontal: 20 },
  // White is hard to read on the bright colors.
  text: { textAlign: 'center', color: COLOR.COLOR_141418 },
  onGrey: { color: COLOR.COLOR_WHITE },
});
