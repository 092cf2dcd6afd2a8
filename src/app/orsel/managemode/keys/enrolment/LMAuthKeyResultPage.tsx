import { ResultScreen } from '@components/ResultScreen';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { observer } from 'mobx-react';
import { StyleSheet } from 'react-native';
import { addableKeyTypes } from '../../addableKeyTypes';
import { LMAuthKeyResultPageStore } from './LMAuthKeyResultPageStore';

/** Confirms that the lock has a new key. */
@observer
export class LMAuthKeyResultPage extends BaseComponent<
  LMAuthKeyResultPageStore,
  ScreenProps<'authKeyResult'>
> {
  constructor(props: ScreenProps<'authKeyResult'>) {
    super(props, new LMAuthKeyResultPageStore());
  }

  override render() {
    const { keyTypeName } = this.props.params;
    return (
      <ResultScreen
        kind="success"
        icon={addableKeyTypes.find(({ name }) => name === keyTypeName)?.icon}
        title={`${keyTypeName}添加成功`}
        // Closing the screen stops the countdown, so management mode continues.
        buttons={[{ title: '完成', onPress: () => this.goBack() }]}
      >
        <Text style={[textStyles.body, styles.centred]}>
          {'将在 '}
          <Text style={[textStyles.body, styles.seconds]}>{this.store.secondsLeft}</Text>
          {' 秒后退出管理模式'}
        </Text>
      </ResultScreen>
    );
  }
}

const styles = StyleSheet.create({
  centred: { textAlign: 'center' },
  seconds: { color: COLOR.COLOR_DA1111 },
});
