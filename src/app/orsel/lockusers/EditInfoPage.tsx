import { Button } from '@components/Button';
import { FieldGroup } from '@components/FieldGroup';
import { FormField } from '@components/FormField';
import { Page } from '@components/Page';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import type { StackNavigationOptions } from '@react-navigation/stack';
import { observer } from 'mobx-react';
import { StyleSheet } from 'react-native';
import { EditInfoPageStore } from './EditInfoPageStore';
import type { EditInfoParams } from './EditInfoParams';

/** Renames the signed-in user, a device or a lock user. */
@observer
export class EditInfoPage extends BaseComponent<EditInfoPageStore, ScreenProps<'editInfo'>> {
  // Must be a method: Babel breaks decorated classes with static fields.
  static navigationOptions({ title }: EditInfoParams): StackNavigationOptions {
    return title ? { title } : {};
  }

  constructor(props: ScreenProps<'editInfo'>) {
    super(props, new EditInfoPageStore(props.params));
  }

  override render() {
    const { store } = this;
    const isDeviceName = this.props.params.type === 'changeLockName';
    return (
      <Page footer={<Button title={strings('editInfoPage.finishBtn')} onPress={store.save} />}>
        <FieldGroup>
          <FormField
            autoFocus
            value={store.newTextValue}
            onChange={store.changeText}
            onSubmitEditing={store.save}
            placeholder={strings(
              isDeviceName ? 'editInfoPage.deviceNameIsEmpty' : 'editInfoPage.nicknameIsEmpty',
            )}
          />
        </FieldGroup>
        {store.showTip && (
          <Text style={[textStyles.detail, styles.tip]}>{strings('editInfoPage.errorTip')}</Text>
        )}
      </Page>
    );
  }
}

const styles = StyleSheet.create({ tip: { paddingHorizontal: 16, color: COLOR.COLOR_DA1111 } });
