import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';
import { isiOS } from '@orsel/foundation/screen/PlatformUtils';
import { Header } from '@orsel/framework/header/Header';
import { strings } from '@orsel/i18n/strings';
import { managedLock } from '@orsel/lockchannel/BleMessageController';
import { observer } from 'mobx-react';
import { StyleSheet, View } from 'react-native';

export const ManageTitleBar = observer(function ManageTitleBar({ onExit }: { onExit: () => void }) {
  const { lockInfo } = managedLock();
  const name =
    lockInfo?.name ||
    strings('common.lockManageModeHeaderTitle', { name: CONSTANT.APP_DEVELOPER.BRAND_NAME });
  return (
    <View style={styles.background}>
      <Header color={COLOR.COLOR_2550F7} />
      <View style={[styles.bar, { height: isiOS() ? 44 : 60 }]}>
        <Text numberOfLines={1} style={[textStyles.title, styles.name]}>
          {name}
        </Text>
        <Touchable onPress={onExit}>
          <Text style={[textStyles.detail, styles.exit]}>
            {strings('common.exitLockManageModePopConfirmButtonTitle')}
          </Text>
        </Touchable>
      </View>
    </View>
  );
});

const styles = StyleSheet.create({
  background: { backgroundColor: COLOR.COLOR_2550F7, boxShadow: '0 2px 8px rgba(0, 0, 0, 0.18)' },
  bar: { flexDirection: 'row', alignItems: 'center', paddingHorizontal: 16, gap: 12 },
  name: { flex: 1, color: COLOR.COLOR_WHITE },
  exit: { color: COLOR.COLOR_WHITE },
});
