import { CellGroup } from '@components/CellGroup';
import { NormalTextCell } from '@components/NormalTextCell';
import { Page } from '@components/Page';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { askWhether } from '@orsel/framework/dialogs/confirm';
import { HeaderButton } from '@orsel/framework/header/HeaderButton';
import { ManagedLockComponent } from '@orsel/framework/manage/ManagedLockComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { LoadedView } from '@orsel/framework/widgets/LoadableView';
import { inChinese } from '@orsel/i18n/inChinese';
import { observer } from 'mobx-react';
import { StyleSheet, View } from 'react-native';
import { firmwareWords } from './firmwareActionNames';
import { LMLockVersionPageStore } from './LMLockVersionPageStore';

/** What newer firmware brings to the lock, and the way to it. */
@observer
export class LMLockVersionPage extends ManagedLockComponent<
  LMLockVersionPageStore,
  ScreenProps<'lockVersion'>
> {
  constructor(props: ScreenProps<'lockVersion'>) {
    super(props, new LMLockVersionPageStore());
  }

  protected override header() {
    const word = firmwareWords[this.store.work];
    return {
      title: `固件${word}`,
      headerRight: () => <HeaderButton title={word} onPress={() => this.askToBegin(word)} />,
    };
  }

  private async askToBegin(word: string): Promise<void> {
    const isMeant = await askWhether(this, {
      headerTitle: `新版本已经就绪，是否${word}？`,
      content: `${word}时请勿关闭电源！`,
      canBtnTxt: inChinese.cancel,
      confirmBtnTxt: `立即${word}`,
    });
    if (isMeant) {
      await this.store.begin();
    }
  }

  override render() {
    const { lock, news } = this.store;
    return (
      <Page>
        <CellGroup>
          <NormalTextCell title="当前版本：" content={lock?.currentVersion} />
          <NormalTextCell title="最新版本：" content={lock?.newVersion} />
        </CellGroup>
        <CellGroup title="新版特性：">
          <View style={styles.news}>
            <LoadedView of={news}>
              {(text) => <Text style={textStyles.body}>{text}</Text>}
            </LoadedView>
          </View>
        </CellGroup>
      </Page>
    );
  }
}

const styles = StyleSheet.create({ news: { padding: 16 } });
