/*
 * Draws the account page: the user's picture, name and masked account on top, then cells for
 * messages, help, app information, common questions and settings. The store holds the user and the
 * two flags behind the notices, and as the class is an observer, a change of a flag redraws the
 * page. The page only reads the store. Presses go to `navigate`, except for the common questions,
 * which open in a browser.
 */
import { CellGroup } from '@components/CellGroup';
import { Icon, type IconName } from '@components/Icon';
import { NormalTextCell } from '@components/NormalTextCell';
import { Page } from '@components/Page';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { cards } from '@orsel/devices/CardController';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { identity } from '@orsel/foundation/constants/identity';
import { phoneMask } from '@orsel/foundation/utils/StringUtils';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { Header } from '@orsel/framework/header/Header';
import type { ScreenProps } from '@orsel/framework/routes';
import { setStatusBar } from '@orsel/framework/setStatusBar';
import { Avatar } from '@orsel/framework/widgets/Avatar';
import { observer } from 'mobx-react';
import { StyleSheet, View } from 'react-native';
import { BlueBackground } from './BlueBackground';
import { MineMainPageStore } from './MineMainPageStore';

/** The account tab of earlier versions. */
@setStatusBar({ barStyle: 'light-content', backgroundColor: COLOR.mainColor })
@observer
export class MineMainPage extends BaseComponent<MineMainPageStore> {
  constructor(props: ScreenProps) {
    // Each page instance creates its own store, so the flags start afresh with a new page.
    super(props, new MineMainPageStore());
  }

  override render() {
    // `aboutUs` receives `hasNewVersion` as a route parameter, which is the value of this render
    // and doesn't follow later changes. While it is false, `content` is undefined and the cell
    // gets no update text.
    const { hasNewMsg, hasNewVersion } = this.store;
    return (
      <Page inTab header={this.renderUser()}>
        <CellGroup>
          <NormalTextCell
            title="我的消息"
            leftIcon={icon('bellOutline')}
            showNotice={hasNewMsg}
            onClick={() => this.navigate('myMessageList')}
          />
          <NormalTextCell
            title="操作指南"
            leftIcon={icon('lightbulbOutline')}
            onClick={() => this.navigate('helpCenter')}
          />
          <NormalTextCell
            title="关于Tolvin"
            leftIcon={icon('informationOutline')}
            content={hasNewVersion ? '发现新版本' : undefined}
            contentColor={COLOR.COLOR_DA1111}
            onClick={() => this.navigate('aboutUs', { hasNewVersion })}
          />
          <NormalTextCell
            title="常见问题"
            leftIcon={icon('helpCircleOutline')}
            onClick={() => cards().openBrowser(identity.APP_DEVELOPER.APP_URL_FAQ)}
          />
        </CellGroup>
        <CellGroup>
          <NormalTextCell
            title="设置"
            leftIcon={icon('cogOutline')}
            onClick={() => this.navigate('setting')}
          />
        </CellGroup>
      </Page>
    );
  }

  /**
   * Called by `render` as a plain method and not mounted as a component, so its reads of the store
   * fall under the same MobX tracking as those in `render`.
   */
  private renderUser() {
    // `userInfo` can be undefined. The avatar, the name and the argument of `phoneMask` are then
    // undefined as well.
    const { userInfo } = this.store;
    // The background comes first so that the header and the user row are painted over it.
    return (
      <View>
        <BlueBackground />
        <Header color={COLOR.mainColor} />
        <Touchable onPress={() => this.navigate('mineInfo')} style={styles.user}>
          <Avatar avatar={userInfo?.userAvatar} avatarStyle={styles.avatar} />
          <View style={styles.texts}>
            <Text numberOfLines={1} style={[textStyles.title, styles.white]}>
              {userInfo?.nickName}
            </Text>
            <Text style={[textStyles.detail, styles.white]}>{phoneMask(userInfo?.account)}</Text>
          </View>
          <Icon name="chevronRight" color={COLOR.COLOR_WHITE} />
        </Touchable>
      </View>
    );
  }
}

/**
 * Returns a function because `leftIcon` takes one instead of an element. It reads nothing
 * observable, so it doesn't matter when the cell calls it.
 */
const icon = (name: IconName) => () => <Icon name={name} color={COLOR.COLOR_707EDB} />;

/**
 * The avatar's radius of 35 is half its size of 70, which makes it a circle. Change them together.
 */
const styles = StyleSheet.create({
  user: { flexDirection: 'row', gap: 16, padding: 24 },
  avatar: { width: 70, height: 70, borderRadius: 35 },
  texts: { flex: 1, gap: 4 },
  white: { color: COLOR.COLOR_WHITE },
});
