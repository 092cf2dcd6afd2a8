/*
 * Draws the user's profile, a group of rows and a sign-out button from a store that the page
 * creates and hands to its base class. The page navigates by itself, while the actions that change
 * something, signing out and clearing the cache, are methods of the store. As a MobX observer, the
 * page is redrawn when observable values that it read from the store change, for example when an
 * update of the app is found.
 */
import { Button } from '@components/Button';
import { CellGroup } from '@components/CellGroup';
import { Icon, type IconName } from '@components/Icon';
import { NormalTextCell } from '@components/NormalTextCell';
import { Page } from '@components/Page';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { webPages } from '@orsel/foundation/constants/webPages';
import { phoneMask } from '@orsel/foundation/utils/StringUtils';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { Header } from '@orsel/framework/header/Header';
import type { ScreenProps } from '@orsel/framework/routes';
import { setStatusBar } from '@orsel/framework/setStatusBar';
import { Avatar } from '@orsel/framework/widgets/Avatar';
import { strings } from '@orsel/i18n/strings';
import { observer } from 'mobx-react';
import { StyleSheet, View } from 'react-native';
import { CardMinePageStore } from './CardMinePageStore';

const { SAFE_CENTER, NOTI_SET } = webPages.WEB_VIEW_TYPE;

/** Tab with the user's profile, settings and sign-out. */
@setStatusBar({ translucent: true, backgroundColor: 'transparent' })
@observer
export class CardMinePage extends BaseComponent<CardMinePageStore> {
  constructor(props: ScreenProps) {
    super(props, new CardMinePageStore());
  }

  override render() {
    const { store } = this;
    return (
      <Page inTab header={<Header color={COLOR.background} />}>
        {this.renderUser()}
        {this.renderRows()}
        <View style={styles.signOut}>
          <Button kind="quiet" title={strings('cardMinePage.exitBtn')} onPress={store.logout} />
        </View>
      </Page>
    );
  }

  /**
   * The user's record may be undefined, so each field is read with `?.`. In the label,
   * `filter(Boolean)` drops the missing parts: the title "Profile", no nickname and the phone
   * "138" give "Profile, 138" instead of "Profile, , 138".
   */
  private renderUser() {
    const { userInfo } = this.store;
    // Masked once for both the label and the visible text, so that the two show the same digits.
    const phone = phoneMask(userInfo?.account);
    return (
      <Touchable
        label={[strings('mineInfoPage.headerTitle'), userInfo?.nickName, phone]
          .filter(Boolean)
          .join(', ')}
        onPress={() => this.navigate('mineInfo')}
        style={styles.user}
      >
        <Avatar
          avatar={userInfo?.userAvatar}
          isScreenVisible={this.store.isFocused}
          avatarStyle={styles.avatar}
          defaultImage={<Icon name="account" size={44} color={COLOR.COLOR_WHITE} />}
        />
        <Text numberOfLines={1} style={textStyles.title}>
          {userInfo?.nickName}
        </Text>
        <Text style={textStyles.detail}>{phone}</Text>
      </Touchable>
    );
  }

  private renderRows() {
    const { store } = this;
    // Read once for each render, so the hint in the row and the parameter for the `aboutUs` screen
    // agree. While it's false, `content` is undefined and the row has no hint.
    const { hasNewVersion } = store;
    return (
      <CellGroup>
        <NormalTextCell
          title={strings('cardMinePage.feedbackTxt')}
          leftIcon={icon('messageTextOutline')}
          showEntryIcon
          onClick={() => this.navigate('feedback')}
        />
        <NormalTextCell
          title={strings('cardMinePage.aboutUsTxt')}
          content={hasNewVersion ? strings('cardMinePage.hasNewAppVersionTxt') : undefined}
          contentColor={COLOR.COLOR_DA1111}
          leftIcon={icon('informationOutline')}
          showEntryIcon
          onClick={() => this.navigate('aboutUs', { hasNewVersion })}
        />
        <NormalTextCell
          title={strings('cardMinePage.securityCenterTxt')}
          leftIcon={icon('shieldAccountOutline')}
          showEntryIcon
          onClick={() => this.navigate('generalWebviewPage', { type: SAFE_CENTER })}
        />
        <NormalTextCell
          title={strings('cardMinePage.clearCacheTxt')}
          leftIcon={icon('broom')}
          showEntryIcon
          onClick={store.clearCache}
        />
        <NormalTextCell
          title={strings('cardMinePage.notificationSetting')}
          leftIcon={icon('bellOutline')}
          showEntryIcon
          onClick={() => this.navigate('generalWebviewPage', { type: NOTI_SET })}
        />
      </CellGroup>
    );
  }
}

/**
 * Returns a function that draws the icon, not the icon itself, because that is what `leftIcon` is
 * given. As a `const` below the class it isn't set yet while the class is being defined, which is
 * fine because it's called only during rendering.
 */
const icon = (name: IconName) => () => <Icon name={name} color={COLOR.COLOR_2550F7} />;

/**
 * The avatar's radius is half its side, 75 / 2 = 37.5, which makes it a circle, so change these
 * numbers together. `marginTop: 'auto'` takes up the free height and moves the sign-out button to
 * the bottom.
 */
const styles = StyleSheet.create({
  user: { alignSelf: 'center', maxWidth: '100%', gap: 4, paddingHorizontal: 8 },
  signOut: { marginTop: 'auto' },
  avatar: { width: 75, height: 75, borderRadius: 37.5, marginBottom: 8 },
});
