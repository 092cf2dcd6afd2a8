import { Icon } from '@components/Icon';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { timestampToDate } from '@orsel/foundation/utils/DateTimeUtils';
import type { TempPwdRow } from '@orsel/lockfamilies/temppwd/history';
import { pickerData } from '@orsel/lockfamilies/temppwd/pickerData';
import { observer } from 'mobx-react';
import { StyleSheet, View } from 'react-native';
import type { TempPwdHistoryPageStore } from './TempPwdHistoryPageStore';

interface PasswordRowProps {
  row: TempPwdRow;
  store: TempPwdHistoryPageStore;
}

/** A password in the history, masked until the user reveals it. */
export const PasswordRow = observer(function PasswordRow({ row, store }: PasswordRowProps) {
  const isExpired = isExpiredAt(store.clock.now, row);
  const revealedPassword = store.revealed.get(row.id);
  const color = isExpired ? COLOR.COLOR_A3A3A3 : COLOR.COLOR_141418;
  const start = timestampToDate(row.effectiveTime);
  const isOneTime = row.tempPwdType !== 0;
  return (
    <View style={styles.row}>
      <Icon name={isOneTime ? 'timerLockOpenOutline' : 'dialpad'} color={color} />
      <View style={styles.texts}>
        <Text style={[styles.password, { color }]}>{revealedPassword ?? row.tempPwd}</Text>
        <Text style={[textStyles.caption, isExpired && { color }]}>
          {`${start} 起 ${row.timeLimit}内有效`}
        </Text>
        {isOneTime && <Text style={[textStyles.caption, isExpired && { color }]}>一次性密码</Text>}
      </View>
      {!revealedPassword && (
        <Touchable label="查看" disabled={isExpired} onPress={() => store.reveal(row)}>
          <Icon name="eyeOutline" color={color} />
        </Touchable>
      )}
    </View>
  );
});

function isExpiredAt(now: number, { effectiveTime, timeLimit }: TempPwdRow): boolean {
  // Despite its name, `getTempDuration` returns an index.
  const validityMs = pickerData.dataTimestamp[pickerData.getTempDuration(timeLimit)];
  return validityMs === undefined || now > effectiveTime.getTime() + validityMs;
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 72,
    paddingLeft: 16,
    paddingRight: 4,
    paddingVertical: 12,
  },
  texts: { flex: 1, gap: 4 },
  password: { fontSize: 20, lineHeight: 28, fontWeight: '600' },
});
