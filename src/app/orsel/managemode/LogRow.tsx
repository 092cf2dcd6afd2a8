import { Icon } from '@components/Icon';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import type { ShownLogRecord } from '@orsel/lockchannel/records/LockLogRecord';
import { tolvinLocks } from '@orsel/lockfamilies/LocalManagerController';
import { StyleSheet, View } from 'react-native';

interface LogRowProps {
  log: ShownLogRecord;
  time: string;
  supportWearKey: boolean;
}

export function LogRow({ log, time, supportWearKey }: LogRowProps) {
  const controller = tolvinLocks();
  const { title, icon } = controller.getLMDisplayUnlockItem(log, supportWearKey);
  return (
    <View style={styles.row}>
      <Icon name={icon} color={COLOR.COLOR_2550F7} />
      <View style={styles.texts}>
        <Text numberOfLines={1} style={textStyles.body}>
          {log.keyDisplayName || '默认用户'}
        </Text>
        <Text style={textStyles.caption}>{`${time} ${title}`}</Text>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 60 },
  texts: { flex: 1 },
});
