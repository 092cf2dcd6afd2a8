import { Button } from '@components/Button';
import { Icon } from '@components/Icon';
import { Page } from '@components/Page';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { observer } from 'mobx-react';
import { StyleSheet, View } from 'react-native';
import { firmwareActionNames } from './firmwareActionNames';
import { LMLockUpgradeRecoveryPageStore } from './LMLockUpgradeRecoveryPageStore';

/** Shows a countdown while the lock installs new firmware or restores its factory firmware ("recovery"). */
@observer
export class LMLockUpgradeRecoveryPage extends BaseComponent<
  LMLockUpgradeRecoveryPageStore,
  ScreenProps<'lockUpgradeRecovery'>
> {
  constructor(props: ScreenProps<'lockUpgradeRecovery'>) {
    super(props, new LMLockUpgradeRecoveryPageStore());
  }

  override render() {
    const { minutes, timeLeft } = this.store;
    const actionName = firmwareActionNames[this.props.params.action];
    return (
      <Page
        backgroundColor={COLOR.COLOR_WHITE}
        footer={<Button kind="quiet" title="我知道了" onPress={() => this.goBack()} />}
      >
        <View style={styles.content}>
          <Text role="heading" style={textStyles.heading}>{`正在${actionName}...`}</Text>
          <Text style={[textStyles.body, styles.text, styles.warning]}>
            {`固件${actionName}过程中，切勿拆卸电池或复位门锁，否则可能导致系统无法正常工作。`}
          </Text>
          <Icon name="progressClock" size={64} color={COLOR.COLOR_2550F7} />
          <Text style={styles.countdown}>{timeLeft}</Text>
          <Text style={[textStyles.body, styles.text]}>
            {`门锁固件${actionName}耗时约 ${minutes} 分钟，请耐心等待`}
          </Text>
          <Text style={[textStyles.caption, styles.text]}>
            {`关闭此界面不会影响门锁固件${actionName}进度`}
          </Text>
        </View>
      </Page>
    );
  }
}

const styles = StyleSheet.create({
  content: { alignItems: 'center', gap: 16, paddingTop: 64 },
  text: { textAlign: 'center' },
  warning: { color: COLOR.COLOR_DA1111 },
  countdown: { fontSize: 40, lineHeight: 48, fontWeight: '700', color: COLOR.COLOR_141418 },
});
