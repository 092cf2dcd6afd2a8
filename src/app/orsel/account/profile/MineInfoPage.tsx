import { Button } from '@components/Button';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import { View } from 'react-native';
import { pageStyles } from '../pageStyles';
import { MineInfoPageStore } from './MineInfoPageStore';
import { ProfileRows } from './ProfileRows';

export class MineInfoPage extends BaseComponent<MineInfoPageStore> {
  constructor(props: ScreenProps) {
    super(props, new MineInfoPageStore());
  }

  override render() {
    return (
      <View style={pageStyles.page}>
        <ProfileRows store={this.store} />
        <View style={pageStyles.foot}>
          <Button
            kind="quiet"
            title={strings('mineInfoPage.notifyManageTxt')}
            onPress={this.store.openNotifyView}
          />
        </View>
      </View>
    );
  }
}
