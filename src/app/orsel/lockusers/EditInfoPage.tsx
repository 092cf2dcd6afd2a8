import { Button } from '@components/Button';
import { FormField } from '@components/FormField';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { strings } from '@orsel/i18n/strings';
import type { StackNavigationOptions } from '@react-navigation/stack';
import { observer } from 'mobx-react';
import { ScrollView, StyleSheet } from 'react-native';
import { EditInfoPageStore } from './EditInfoPageStore';
import type { EditInfoParams } from './EditInfoParams';

/** One name to change. */
@observer
export class EditInfoPage extends BaseComponent<EditInfoPageStore, ScreenProps<'editInfo'>> {
  // A method: the compiler loses what a static field of a decorated class holds.
  static navigationOptions({ title }: EditInfoParams): StackNavigationOptions {
    return title ? { title } : {};
  }

  constructor(props: ScreenProps<'editInfo'>) {
    super(props, new EditInfoPageStore(props.params));
  }

  override render() {
    const { store } = this;
    const isOfDevice = this.props.params.type === 'changeLockName';
    return (
      <ScrollView contentContainerStyle={styles.content} keyboardShouldPersistTaps="handled">
        <FormField
          isNext
          value={store.newTextValue}
          onChange={store.changeText}
          onSubmitEditing={store.save}
          placeholder={strings(
            isOfDevice ? 'editInfoPage.deviceNameIsEmpty' : 'editInfoPage.nicknameIsEmpty',
          )}
        />
        {store.showTip && (
          <Text style={[textStyles.detail, styles.tip]}>{strings('editInfoPage.errorTip')}</Text>
        )}
        <Button title={strings('editInfoPage.finishBtn')} onPress={store.save} />
      </ScrollView>
    );
  }
}

const styles = StyleSheet.create({
  content: { paddingHorizontal: 24, paddingTop: 8, paddingBottom: 24, gap: 24 },
  tip: { marginTop: -12, color: COLOR.COLOR_DA1111 },
});
