import { Page } from '@components/Page';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { locks } from '@orsel/foundation/constants/locks';
import { payment } from '@orsel/foundation/constants/payment';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { setStatusBar } from '@orsel/framework/setStatusBar';
import { observer } from 'mobx-react';
import { StyleSheet } from 'react-native';
import { DoorEmblem } from '../DoorEmblem';
import { darkHeader } from '../darkHeader';
import { RoundAction, RoundActions } from '../RoundAction';
import { CameraNote } from './CameraNote';
import { CatEyePhotoUnlockPageStore, type VisitorParams } from './CatEyePhotoUnlockPageStore';
import { DoorPicture } from './DoorPicture';
import { VisitCaption } from './VisitCaption';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    catEyePhotoUnlock: VisitorParams;
  }
}

const { LOCK_SERVICE_TYPE, LOCK_SERVICE_USER_BUY_TYPE } = payment;

/** Lets the user open the door for a visitor, or refuse them. */
@setStatusBar({ barStyle: 'light-content', backgroundColor: COLOR.COLOR_BLACK })
@observer
export class CatEyePhotoUnlockPage extends BaseComponent<
  CatEyePhotoUnlockPageStore,
  ScreenProps<'catEyePhotoUnlock'>
> {
  constructor(props: ScreenProps<'catEyePhotoUnlock'>) {
    super(props, new CatEyePhotoUnlockPageStore(props.params));
  }

  protected override header() {
    const { card, visitor } = this.store;
    // Without a picture, `DoorEmblem` shows the lock's name.
    return visitor.hasPicture && card.name ? { ...darkHeader, title: card.name } : darkHeader;
  }

  private readonly buyVideo = () =>
    this.navigate('selectBuySKUPage', {
      flag: LOCK_SERVICE_USER_BUY_TYPE.BUY,
      deviceInfo: this.store.card,
      headerTitle: '可视对讲服务',
      extraData: { type: LOCK_SERVICE_TYPE.VISUAL_INTERCOM },
    });

  override render() {
    const { card, visitor, state } = this.store;
    const caption = <VisitCaption state={state} />;
    return (
      <Page backgroundColor={COLOR.COLOR_BLACK} footer={this.renderFooter()}>
        {visitor.hasPicture && visitor.imageUrl ? (
          <DoorPicture key={visitor.tid} url={visitor.imageUrl} isSideways={card.D1Lock}>
            {caption}
          </DoorPicture>
        ) : (
          <>
            <DoorEmblem name={card.name} icon="lockOutline" />
            {caption}
          </>
        )}
      </Page>
    );
  }

  private renderFooter() {
    const { card, visitor, outcomePoll, state, timeLeft, canAnswer, open, refuse } = this.store;
    const isGeneral = card.architectureType === locks.LOCK_ARCHITECTURE_TYPE.General;
    return (
      <>
        {(state === 'wrongPassword' || state === 'retryPassword') && (
          <Text style={[textStyles.body, styles.note]}>输入的密码不正确</Text>
        )}
        {outcomePoll.errorMessage && (
          <Text style={[textStyles.body, styles.note]}>{outcomePoll.errorMessage}</Text>
        )}
        {timeLeft !== undefined && (
          <Touchable onPress={() => this.goBack()}>
            <Text style={[textStyles.body, styles.note]}>
              {isGeneral ? `将在 ${timeLeft}s 后返回首页` : `${timeLeft}s后返回首页`}
            </Text>
          </Touchable>
        )}
        {canAnswer && (
          <RoundActions>
            <RoundAction icon="close" title="拒绝" color={COLOR.COLOR_F15B5B} onPress={refuse} />
            <RoundAction
              icon="lockOpenVariantOutline"
              title="开锁"
              color={COLOR.COLOR_198CFE}
              onPress={open}
            />
          </RoundActions>
        )}
        <CameraNote callStatus={visitor.callStatus} onBuy={this.buyVideo} />
      </>
    );
  }
}

const styles = StyleSheet.create({
  note: { textAlign: 'center', color: COLOR.COLOR_FFB700 },
});
