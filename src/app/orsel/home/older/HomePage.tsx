/*
 * Chooses between two layouts by the store's list of locks. With at least one lock, a switcher
 * surrounds the view of the selected lock; otherwise a page that can be refreshed shows a loading,
 * failed or empty state. The background is rendered first so that everything else lies on top of
 * it.
 */
import { Page } from '@components/Page';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { Header } from '@orsel/framework/header/Header';
import type { ScreenProps } from '@orsel/framework/routes';
import { setStatusBar } from '@orsel/framework/setStatusBar';
import { StateView } from '@orsel/framework/widgets/StateView';
import { observer } from 'mobx-react';
import { StyleSheet, View } from 'react-native';
import { BlueBackground } from './BlueBackground';
import { HomePageStore } from './HomePageStore';
import { LockSwitcher } from './LockSwitcher';
import { SelectedLockView } from './SelectedLockView';

/** The home tab of earlier versions, which shows one lock at a time. */
@setStatusBar({
  barStyle: 'light-content',
  translucent: true,
  backgroundColor: COLOR.mainColor,
})
@observer
export class HomePage extends BaseComponent<HomePageStore> {
  constructor(props: ScreenProps) {
    super(props, new HomePageStore());
  }

  /**
   * An arrow function in a field keeps its `this` when the switcher or the empty state calls it.
   */
  private readonly addLock = () => this.navigate('selectLock');

  override render() {
    const { store } = this;
    // The default only allows the length to be tested here. `renderEmptyState` reads `lockInfos`
    // again without it, since it must tell "not loaded" from "no locks".
    const { lockInfos: locks = [], currentLockPosition } = store;
    return (
      <View style={styles.fill}>
        <BlueBackground />
        <Header color={COLOR.mainColor} />
        {locks.length > 0 ? (
          <LockSwitcher
            locks={locks}
            selected={currentLockPosition}
            onSelect={(index) => store.showLock(index)}
            onAdd={this.addLock}
          >
            <SelectedLockView store={store} />
          </LockSwitcher>
        ) : (
          <Page inTab onRefresh={store.getLockInfos}>
            {this.renderEmptyState()}
          </Page>
        )}
      </View>
    );
  }

  private renderEmptyState() {
    // An empty array is truthy, so the first branch means that a list has arrived and has no
    // locks. While it's undefined, `hasListFailed` decides between the failed and the loading
    // state. Once a list has arrived, a failed reload doesn't replace what is on screen.
    const { lockInfos, hasListFailed, getLockInfos } = this.store;
    return lockInfos ? (
      <StateView
        state="empty"
        icon="lockOutline"
        text={'尚未关联门锁\n请点击下方按钮添加门锁'}
        action={{ title: '添加门锁', onPress: this.addLock }}
      />
    ) : (
      <StateView state={hasListFailed ? 'failed' : 'loading'} onRetry={getLockInfos} />
    );
  }
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
