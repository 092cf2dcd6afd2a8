import { Icon } from '@components/Icon';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { StyleSheet, View } from 'react-native';

interface MonitorQuestionProps {
  /** Nobody at the door is to hear the phone, nor the phone them. */
  silent: boolean;
  onToggle: () => void;
}

/** Shall the door's camera be looked through, and with sound? */
export function MonitorQuestion({ silent, onToggle }: MonitorQuestionProps) {
  return (
    <View style={styles.whole}>
      <Text style={[textStyles.body, styles.question]}>是否远程监控门前状态?</Text>
      <Touchable role="checkbox" checked={silent} onPress={onToggle} style={styles.row}>
        <Icon
          name={silent ? 'checkboxMarked' : 'checkboxBlankOutline'}
          size={20}
          color={COLOR.COLOR_2550F7}
        />
        <Text style={textStyles.detail}>关闭麦克风和扬声器</Text>
      </Touchable>
    </View>
  );
}

const styles = StyleSheet.create({
  whole: { alignItems: 'center' },
  question: { textAlign: 'center' },
  row: { flexDirection: 'row', gap: 8 },
});
