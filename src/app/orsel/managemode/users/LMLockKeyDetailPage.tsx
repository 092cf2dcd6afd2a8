import { Button } from '@components/Button';
import { CellGroup } from '@components/CellGroup';
import { Icon } from '@components/Icon';
import { NormalTextCell } from '@components/NormalTextCell';
import { Page } from '@components/Page';
import { Text } from '@components/Text';
import { textStyles } from '@components/textStyles';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ParamsOf, ScreenProps } from '@orsel/framework/routes';
import type { StackNavigationOptions } from '@react-navigation/stack';
import { observer } from 'mobx-react';
import { StyleSheet, View } from 'react-native';
import { keyLabel } from './keyTypeInfo';
import { LMLockKeyDetailPageStore } from './LMLockKeyDetailPageStore';

@observer
export class LMLockKeyDetailPage extends BaseComponent<
  LMLockKeyDetailPageStore,
  ScreenProps<'lockManageLockKeyDetail'>
> {
  // Must be a method: Babel breaks decorated classes with static fields.
  static navigationOptions(params: ParamsOf<'lockManageLockKeyDetail'>): StackNavigationOptions {
    return { title: keyLabel(params.keyInfo, params.keyType).name };
  }

  constructor(props: ScreenProps<'lockManageLockKeyDetail'>) {
    super(props, new LMLockKeyDetailPageStore(props.params));
  }

  private readonly rename = () => {
    const { keyInfo, keyType, keys } = this.props.params;
    this.navigate('lockManageChangeName', {
      type: 'key',
      keyInfo,
      keyType,
      // Names must be unique, except for phones: by default, all of them are called "手机".
      keys: keyType === 'phone' ? [] : keys,
    });
  };

  private readonly chooseOwner = () =>
    this.navigate('selectAddKeyUser', {
      keyInfo: this.store.key,
      passbackUser: this.store.changeOwner,
    });

  override render() {
    const { key, label, owner, disableOrEnable, deleteKey } = this.store;
    return (
      <Page
        footer={
          <>
            <Button
              kind="quiet"
              title={`${key.forbidden ? '启用' : '禁用'}${label.name}`}
              onPress={disableOrEnable}
            />
            <Button kind="danger" title={`删除${label.name}`} onPress={deleteKey} />
          </>
        }
      >
        <View style={styles.head}>
          {label.icon && <Icon name={label.icon} size={48} color={COLOR.COLOR_2550F7} />}
          <Text style={textStyles.detail}>{key.keyId}</Text>
          {key.forbidden && <Text style={[textStyles.detail, styles.disabled]}>(已禁用)</Text>}
        </View>
        <CellGroup>
          <NormalTextCell
            title="名称"
            content={key.displayName}
            showEntryIcon
            onClick={this.rename}
          />
          <NormalTextCell
            title="用户"
            content={owner.userName}
            showEntryIcon
            onClick={this.chooseOwner}
          />
        </CellGroup>
      </Page>
    );
  }
}

const styles = StyleSheet.create({
  head: { alignItems: 'center', gap: 8, paddingVertical: 16 },
  disabled: { color: COLOR.COLOR_DA1111 },
});
