import { Button } from '@components/Button';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import { View } from 'react-native';
import { pageStyles } from '../pageStyles';
import { ProfileRows } from './ProfileRows';
import { SetNewPersonalInfoPageStore } from './SetNewPersonalInfoPageStore';

/** Asks a new user for a picture and a name. */
export class SetNewPersonalInfoPage extends BaseComponent<SetNewPersonalInfoPageStore> {
  constructor(props: ScreenProps) {
    super(props, new SetNewPersonalInfoPageStore());
  }

  override render() {
    return (
      <View style={pageStyles.page}>
        <ProfileRows store={this.store} />
        <View style={pageStyles.foot}>
          <Button title={strings('common.completeTxt')} onPress={() => this.goBack()} />
        </View>
      </View>
    );
  }
}
