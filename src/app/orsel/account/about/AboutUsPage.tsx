import { CellGroup } from '@components/CellGroup';
import { NormalTextCell } from '@components/NormalTextCell';
import { Page } from '@components/Page';
import { Text } from '@components/Text';
import { Touchable } from '@components/Touchable';
import { textStyles } from '@components/textStyles';
import { cards } from '@orsel/devices/CardController';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { identity } from '@orsel/foundation/constants/identity';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { AppLogo } from '@orsel/framework/header/AppLogo';
import type { ScreenProps } from '@orsel/framework/routes';
import { getCurrentLocal, strings } from '@orsel/i18n/strings';
import { StyleSheet, View } from 'react-native';
import { AboutUsPageStore } from './AboutUsPageStore';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    aboutUs: { hasNewVersion: boolean };
  }
}

const { USER_MANUAL, USER_PRIVACY } = identity.APP_DEVELOPER.APP_LICENSE_URL;

export class AboutUsPage extends BaseComponent<AboutUsPageStore, ScreenProps<'aboutUs'>> {
  constructor(props: ScreenProps<'aboutUs'>) {
    super(props, new AboutUsPageStore());
  }

  override render() {
    const { store } = this;
    return (
      <Page
        footer={
          <View style={styles.links}>
            <LegalLink title={strings('aboutUsPage.licenseCompleteTip1')} urls={USER_MANUAL} />
            <LegalLink title={strings('aboutUsPage.licenseCompleteTip2')} urls={USER_PRIVACY} />
          </View>
        }
      >
        <View style={styles.app}>
          <AppLogo />
          <Text style={textStyles.title}>{`${strings('common.appName')} V${store.version}`}</Text>
        </View>
        {store.canCheckUpgrade && (
          <CellGroup>
            <NormalTextCell
              title={strings('aboutUsPage.checkAppVersionItemTitle')}
              content={
                this.props.params.hasNewVersion
                  ? strings('aboutUsPage.hasNewVersionTitle')
                  : undefined
              }
              contentColor={COLOR.COLOR_DA1111}
              showEntryIcon
              onClick={store.checkUpgrade}
            />
          </CellGroup>
        )}
      </Page>
    );
  }
}

function LegalLink({ title, urls }: { title: string; urls: typeof USER_MANUAL }) {
  return (
    <Touchable role="link" onPress={() => cards().openBrowser(urls[getCurrentLocal()])}>
      <Text style={[textStyles.detail, styles.link]}>{title}</Text>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  app: { alignItems: 'center', gap: 16, paddingTop: 40, paddingBottom: 24 },
  links: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', columnGap: 24 },
  link: { color: COLOR.COLOR_2550F7 },
});
