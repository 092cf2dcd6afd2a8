import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { remoteOperations } from '@orsel/foundation/constants/remoteOperations';
import { StyleSheet, View } from 'react-native';

const { TIME_LEFT_OUT, CAT_EYE_ERR, LOW_POWER } = remoteOperations.REMOTE_UNLOCK_CALL_STATUS;

const notes: Readonly<Record<number, string | undefined>> = {
  // The paid time for video calls is used up.
  [TIME_LEFT_OUT]: '推荐使用视频对讲服务',
  [CAT_EYE_ERR]: '门锁猫眼启动异常',
  [LOW_POWER]: '门锁电量低，无法启动摄像头',
};

interface CameraNoteProps {
  /** A `REMOTE_UNLOCK_CALL_STATUS`. */
  callStatus: number | undefined;
  onBuy: () => void;
}

/** Explains why there is no video of the visitor. */
export function CameraNote({ callStatus = 0, onBuy }: CameraNoteProps) {
  const note = notes[callStatus];
  return note ? (
    <View style={styles.row}>
      <Text style={[textStyles.detail, styles.note]}>{note}</Text>
      {callStatus === TIME_LEFT_OUT && (
        <Touchable onPress={onBuy} style={styles.button}>
          <Text style={[textStyles.detail, styles.buy]}>点击购买</Text>
        </Touchable>
      )}
    </View>
  ) : null;
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 4 },
  note: { color: COLOR.color_D7D7D7 },
  button: { paddingHorizontal: 8 },
  buy: { color: COLOR.COLOR_6EB0FB },
});
