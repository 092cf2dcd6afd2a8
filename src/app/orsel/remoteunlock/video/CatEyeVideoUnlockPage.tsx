import { Icon } from '@components/Icon';
import { Page } from '@components/Page';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { setStatusBar } from '@orsel/framework/setStatusBar';
import { inChinese } from '@orsel/i18n/inChinese';
import { strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import { StyleSheet, View } from 'react-native';
import { VisitCaption } from '../answer/VisitCaption';
import { DoorEmblem } from '../DoorEmblem';
import { DoorNotice } from '../DoorNotice';
import { RoundAction, RoundActions } from '../RoundAction';
import { type CallParams, CatEyeVideoUnlockPageStore } from './CatEyeVideoUnlockPageStore';
import { EndedVideo } from './EndedVideo';
import { LiveDoor, OverlayLabel } from './LiveDoor';
import { LiveVideoScreen } from './LiveVideoScreen';
import { videoHeader } from './videoHeader';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    catEyeVideoUnlock: CallParams;
  }
}

/** Video call from a visitor at the door. */
@setStatusBar({ barStyle: 'light-content', backgroundColor: COLOR.COLOR_BLACK })
@observer
export class CatEyeVideoUnlockPage extends BaseComponent<
  CatEyeVideoUnlockPageStore,
  ScreenProps<'catEyeVideoUnlock'>
> {
  constructor(props: ScreenProps<'catEyeVideoUnlock'>) {
    super(props, new CatEyeVideoUnlockPageStore(props.params));
  }

  protected override header() {
    return videoHeader(this.store);
  }

  override render() {
    const { store } = this;
    if (store.ending) {
      return <EndedVideo store={store} ending={store.ending} />;
    }
    if (!store.isAnswered) {
      return this.renderIncomingCall();
    }
    return store.link.hasPicture ? this.renderCall() : this.renderConnecting();
  }

  private renderIncomingCall() {
    const { link, isMuted, toggleMuted, hangUp, answer } = this.store;
    const prompt = '有视频对讲请求...';
    return (
      <Page
        backgroundColor={COLOR.COLOR_BLACK}
        footer={
          <>
            <RoundActions>
              <RoundAction
                icon="phoneHangup"
                title="拒绝"
                color={COLOR.COLOR_F15B5B}
                onPress={hangUp}
              />
              <RoundAction icon="phone" title="接听" color={COLOR.COLOR_38A64F} onPress={answer} />
            </RoundActions>
            <Touchable
              role="checkbox"
              checked={isMuted}
              onPress={toggleMuted}
              style={styles.muteOption}
            >
              <Icon
                name={isMuted ? 'checkboxMarked' : 'checkboxBlankOutline'}
                size={20}
                color={COLOR.COLOR_WHITE}
              />
              <Text style={[textStyles.detail, styles.text]}>关闭麦克风和扬声器</Text>
            </Touchable>
          </>
        }
      >
        {link.hasPicture ? (
          <LiveDoor
            link={link}
            footer={
              <View style={styles.prompt}>
                <OverlayLabel>{prompt}</OverlayLabel>
              </View>
            }
          />
        ) : (
          <>
            <DoorEmblem icon="bellRingOutline" />
            <Text style={[textStyles.body, styles.text]}>{prompt}</Text>
          </>
        )}
      </Page>
    );
  }

  private renderConnecting() {
    const { isNetwork, hangUp } = this.store;
    return (
      <DoorNotice
        icon="videoOutline"
        action={{
          icon: 'phoneHangup',
          title: inChinese.cancel,
          color: COLOR.COLOR_F15B5B,
          onPress: hangUp,
        }}
      >
        <Text style={[textStyles.body, styles.text]}>
          {isNetwork ? '正在建立视频对讲，请稍候...' : strings('errorMessage.networkError')}
        </Text>
      </DoorNotice>
    );
  }

  private renderCall() {
    const { store } = this;
    const { state: unlockState, canUnlock, unlock } = store.unlocker;
    const { timeLeft } = store.autoClose;
    return (
      <LiveVideoScreen
        store={store}
        banner={
          unlockState !== 'waiting' && <VisitCaption state={unlockState} timeLeft={timeLeft} />
        }
      >
        <RoundAction
          icon="phoneHangup"
          title="挂断"
          color={COLOR.COLOR_F15B5B}
          onPress={store.hangUp}
        />
        <RoundAction
          icon="lockOpenVariantOutline"
          title="开锁"
          color={COLOR.COLOR_198CFE}
          disabled={!canUnlock}
          onPress={unlock}
        />
      </LiveVideoScreen>
    );
  }
}

const styles = StyleSheet.create({
  prompt: { flex: 1, alignItems: 'center' },
  // The negative margin leaves more space for the picture on small phones.
  muteOption: { flexDirection: 'row', gap: 8, marginVertical: -6 },
  text: { textAlign: 'center', color: COLOR.COLOR_WHITE },
});
