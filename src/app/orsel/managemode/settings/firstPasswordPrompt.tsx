import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import type { WarnPopupOptions } from '@orsel/framework/dialogs/WarnPopup';
import { StyleSheet } from 'react-native';

const uses = `门锁管理密码用于：

1.  管理门锁配置
2.  手机 APP 禁用用户／授权
3.  手机 APP 远程开锁
4.  临时开锁密码的生成与验证`;

/** Asks the owner to replace the factory password, which is the same on all new locks. */
export const firstPasswordPrompt = (openPasswordPage: () => void): WarnPopupOptions => ({
  headerTitle: '重要提示',
  subTitle: '请设置门锁管理密码',
  contentView: () => <Text style={[textStyles.body, styles.uses]}>{uses}</Text>,
  confirmBtnTxt: '立即设置',
  confirmBtnOnPress: openPasswordPage,
});

const styles = StyleSheet.create({ uses: { alignSelf: 'stretch' } });
