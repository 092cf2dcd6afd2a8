import { GuideScreen } from '@components/GuideScreen';
import { Icon } from '@components/Icon';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { StyleSheet, View } from 'react-native';
import { type GuideParams, RemoteUnlockPromptPageStore } from './RemoteUnlockPromptPageStore';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    remoteUnlockPrompt: GuideParams;
  }
}

/** Explains how visitors request remote unlocking at the lock. */
export class RemoteUnlockPromptPage extends BaseComponent<
  RemoteUnlockPromptPageStore,
  ScreenProps<'remoteUnlockPrompt'>
> {
  constructor(props: ScreenProps<'remoteUnlockPrompt'>) {
    super(props, new RemoteUnlockPromptPageStore(props.params));
  }

  private readonly waitForVisitor = () => {
    const { lockInfo } = this.store.params;
    const { lockSn, name: lockName } = lockInfo;
    // `fromPage` 0: the screen waits for a visitor.
    this.navigate('remoteUnlock', { lockSn, lockName, lockInfo, fromPage: 0 });
  };

  override render() {
    const { name, uiProfile } = this.store.params.lockInfo;
    const { Icon: picture, TextZH: text } = uiProfile?.RemoteGuide ?? {};
    return (
      <GuideScreen
        title={name}
        pictures={picture ? [picture] : []}
        text={text}
        buttonTitle="进入远程开锁模式"
        onPress={this.waitForVisitor}
      >
        {!picture && (
          <View style={styles.emblem}>
            <Icon name="lockOutline" size={120} color={COLOR.COLOR_A3A3A3} />
          </View>
        )}
      </GuideScreen>
    );
  }
}

const styles = StyleSheet.create({ emblem: { alignItems: 'center', paddingVertical: 40 } });
