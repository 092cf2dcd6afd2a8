import { CellGroup } from '@components/CellGroup';
import { NormalTextCell } from '@components/NormalTextCell';
import { Page } from '@components/Page';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { HeaderButton } from '@orsel/framework/chrome/HeaderButton';
import { ManagedLockComponent } from '@orsel/framework/manage/ManagedLockComponent';
import type { ParamsOf, ScreenProps } from '@orsel/framework/routes';
import { StateView } from '@orsel/framework/widgets/StateView';
import type { StackNavigationOptions } from '@react-navigation/stack';
import { observer } from 'mobx-react';
import { StyleSheet, View } from 'react-native';
import { firmwareWords } from './firmwareWords';
import { LMLockVersionPageStore } from './LMLockVersionPageStore';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    /** The screen's own, for its header. */
    lockVersion: { word?: string; onPress?: () => void };
  }
}

/** What newer firmware brings to the lock, and the way to it. */
@observer
export class LMLockVersionPage extends ManagedLockComponent<
  LMLockVersionPageStore,
  ScreenProps<'lockVersion'>
> {
  // A method: the compiler loses what a static field of a decorated class holds.
  static navigationOptions(params: ParamsOf<'lockVersion'>): StackNavigationOptions {
    const { word = firmwareWords.upgrade, onPress } = params;
    return {
      title: `固件${word}`,
      headerRight: () => <HeaderButton title={word} onPress={onPress} />,
    };
  }

  constructor(props: ScreenProps<'lockVersion'>) {
    super(props, new LMLockVersionPageStore());
  }

  override componentDidMount(): void {
    super.componentDidMount();
    const word = firmwareWords[this.store.work];
    this.props.navigation.setParams({ word, onPress: () => this.askToBegin(word) });
  }

  private askToBegin(word: string) {
    this.showWarnPopup({
      headerTitle: `新版本已经就绪，是否${word}？`,
      content: `${word}时请勿关闭电源！`,
      canBtnTxt: '取消',
      confirmBtnTxt: `立即${word}`,
      confirmBtnOnPress: this.store.begin,
    });
  }

  override render() {
    const { lock, news, hasFailed, loadNews } = this.store;
    return (
      <Page>
        <CellGroup>
          <NormalTextCell title="当前版本：" content={lock?.currentVersion} />
          <NormalTextCell title="最新版本：" content={lock?.newVersion} />
        </CellGroup>
        <CellGroup title="新版特性：">
          <View style={styles.news}>
            {news === undefined ? (
              <StateView state={hasFailed ? 'failed' : 'loading'} onRetry={loadNews} />
            ) : (
              <Text style={textStyles.body}>{news}</Text>
            )}
          </View>
        </CellGroup>
      </Page>
    );
  }
}

const styles = StyleSheet.create({ news: { padding: 16 } });
