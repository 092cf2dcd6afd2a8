import { ResultScreen } from '@components/ResultScreen';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { observer } from 'mobx-react';
import { StyleSheet } from 'react-native';
import { CreateTempPwdGuidePageStore } from './CreateTempPwdGuidePageStore';
import { tempPasswords } from './tempPasswords';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    createTempPwdGuide: { lockInfo: CardDeviceInfoModel };
  }
}

/** Explains the requirements before the user creates a temporary password. */
@observer
export class CreateTempPwdGuidePage extends BaseComponent<
  CreateTempPwdGuidePageStore,
  ScreenProps<'createTempPwdGuide'>
> {
  constructor(props: ScreenProps<'createTempPwdGuide'>) {
    super(props, new CreateTempPwdGuidePageStore(props.params.lockInfo));
  }

  override render() {
    const { lockInfo } = this.props.params;
    return (
      <ResultScreen
        kind="notice"
        icon="keyVariant"
        title={lockInfo.name}
        text={tempPasswords(lockInfo).requirements}
        buttons={[
          { title: '创建临时密码', onPress: this.store.create },
          { title: '查看历史记录', onPress: () => this.push('tempPwdHistory', { lockInfo }) },
        ]}
      >
        <Text style={[textStyles.detail, styles.advice]}>
          强烈建议配置门锁联网，以保证其时间的准确性。
        </Text>
      </ResultScreen>
    );
  }
}

const styles = StyleSheet.create({ advice: { textAlign: 'center' } });
