import { CellGroup } from '@components/CellGroup';
import { NormalTextCell } from '@components/NormalTextCell';
import { Page } from '@components/Page';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { confirm } from '@orsel/framework/dialogs/confirm';
import { HeaderButton } from '@orsel/framework/header/HeaderButton';
import type { ScreenProps } from '@orsel/framework/routes';
import { LoadableView } from '@orsel/framework/widgets/LoadableView';
import { inChinese } from '@orsel/i18n/inChinese';
import { observer } from 'mobx-react';
import { StyleSheet, View } from 'react-native';
import { firmwareActionNames } from './firmwareActionNames';
import { LMLockVersionPageStore } from './LMLockVersionPageStore';

/** Shows the release notes of new firmware, and starts its installation. */
@observer
export class LMLockVersionPage extends BaseComponent<
  LMLockVersionPageStore,
  ScreenProps<'lockVersion'>
> {
  constructor(props: ScreenProps<'lockVersion'>) {
    super(props, new LMLockVersionPageStore());
  }

  protected override header() {
    const actionName = firmwareActionNames[this.store.action];
    return {
      title: `固件${actionName}`,
      headerRight: () => (
        <HeaderButton title={actionName} onPress={() => this.confirmStart(actionName)} />
      ),
    };
  }

  private async confirmStart(actionName: string): Promise<void> {
    const isConfirmed = await confirm(this, {
      headerTitle: `新版本已经就绪，是否${actionName}？`,
      content: `${actionName}时请勿关闭电源！`,
      canBtnTxt: inChinese.cancel,
      confirmBtnTxt: `立即${actionName}`,
    });
    if (isConfirmed) {
      await this.store.startUpdate();
    }
  }

  override render() {
    const { lock, releaseNotes } = this.store;
    return (
      <Page>
        <CellGroup>
          <NormalTextCell title="当前版本：" content={lock?.currentVersion} />
          <NormalTextCell title="最新版本：" content={lock?.newVersion} />
        </CellGroup>
        <CellGroup title="新版特性：">
          <View style={styles.notes}>
            <LoadableView data={releaseNotes}>
              {(text) => <Text style={textStyles.body}>{text}</Text>}
            </LoadableView>
          </View>
        </CellGroup>
      </Page>
    );
  }
}

const styles = StyleSheet.create({ notes: { padding: 16 } });
