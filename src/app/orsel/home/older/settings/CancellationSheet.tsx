import { BottomSheet } from '@components/BottomSheet';
import { Button } from '@components/Button';
import { Icon } from '@components/Icon';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { strings } from '@orsel/i18n/strings';
import { ScrollView, StyleSheet, View } from 'react-native';

interface CancellationSheetProps {
  onClose: () => void;
  onConfirm: () => void;
}

/** Lists the data that is deleted with the account. */
export function CancellationSheet({ onClose, onConfirm }: CancellationSheetProps) {
  return (
    <BottomSheet label="注销账号存在以下风险" onPressOutside={onClose} style={styles.sheet}>
      <View style={styles.head}>
        <Text style={[textStyles.title, styles.title]}>注销账号存在以下风险</Text>
        <Touchable label={strings('common.cancelTxt')} onPress={onClose}>
          <Icon name="close" />
        </Touchable>
      </View>
      <ScrollView contentContainerStyle={styles.deletedData}>
        <Text style={textStyles.body}>个人信息数据（手机号、用户昵称、头像）；</Text>
        <Text style={textStyles.body}>用户与设备的绑定关系数据；</Text>
        <Text style={[textStyles.body, styles.warning]}>以上信息均将被删除，不可恢复</Text>
      </ScrollView>
      <View style={styles.footer}>
        <Button title="注销账号" onPress={onConfirm} />
      </View>
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  sheet: { height: '60%' },
  head: {
    flexDirection: 'row',
    alignItems: 'center',
    paddingTop: 12,
    paddingLeft: 24,
    paddingRight: 8,
  },
  title: { flex: 1 },
  deletedData: {
    margin: 24,
    marginTop: 8,
    padding: 16,
    gap: 8,
    borderRadius: 12,
    backgroundColor: COLOR.background,
  },
  warning: { color: COLOR.COLOR_DA1111 },
  footer: { padding: 24, paddingTop: 0 },
});
