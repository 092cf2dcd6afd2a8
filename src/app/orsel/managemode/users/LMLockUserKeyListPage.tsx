import { CellList } from '@components/CellList';
import { Icon } from '@components/Icon';
import { NormalTextCell } from '@components/NormalTextCell';
import { Page } from '@components/Page';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { NavigationOptions } from '@orsel/framework/navigationOptions';
import type { ScreenProps } from '@orsel/framework/routes';
import { LoadableView } from '@orsel/framework/widgets/LoadableView';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import type { LockKeyRecord } from '@orsel/lockchannel/records/LockKeyRecord';
import type { StackNavigationOptions } from '@react-navigation/stack';
import { observer } from 'mobx-react';
import type { KeyType } from '../routes';
import { AddButton } from './AddButton';
import { keyLabel, keyTypeInfo } from './keyTypeInfo';
import { LMLockUserKeyListPageStore } from './LMLockUserKeyListPageStore';

/** A user's fingerprints, phones or cards. */
export class LMLockUserKeyListPage extends BaseComponent<
  LMLockUserKeyListPageStore,
  ScreenProps<'lockManageKeyList'>
> {
  static readonly navigationOptions: NavigationOptions<'lockManageKeyList'> = ({ keyType }) => ({
    title: keyTypeInfo[keyType].name,
  });

  constructor(props: ScreenProps<'lockManageKeyList'>) {
    super(props, new LMLockUserKeyListPageStore(props.params));
  }

  protected override header(): StackNavigationOptions {
    const { addAction } = this;
    return addAction
      ? { headerRight: () => <AddButton label={addAction.title} onPress={addAction.onPress} /> }
      : {};
  }

  /** Undefined for phones, which can only be added from the phone itself. */
  private get addAction() {
    const { keyType } = this.props.params;
    return keyType === 'phone'
      ? undefined
      : { title: `添加${keyTypeInfo[keyType].name}`, onPress: this.addKey };
  }

  private readonly addKey = () => {
    const { userInfo: lockUser, keyType } = this.props.params;
    if (keyType === 'finger') {
      const keyTypeName = keyTypeInfo.finger.name;
      this.navigate('authKey', { lockUser, authType: ble.SELECT_AUTH_FINGER, keyTypeName });
    } else {
      this.navigate('selectAddCardKey', { lockUser });
    }
  };

  private openKey(keyInfo: LockKeyRecord, keys: readonly LockKeyRecord[]) {
    const { userInfo, keyType } = this.props.params;
    if (keyType === 'finger') {
      this.navigate('lockManageFingerDetail', { userInfo, keyInfo, keyType });
    } else {
      this.navigate('lockManageLockKeyDetail', { userInfo, keyInfo, keyType, keys });
    }
  }

  override render() {
    const { keyType } = this.props.params;
    const { name, icon } = keyTypeInfo[keyType];
    const { keys } = this.store;
    return (
      <Page fill>
        <LoadableView data={keys} empty={{ icon, text: `暂无${name}`, action: this.addAction }}>
          {(rows) => (
            <CellList
              rows={rows}
              keyOf={({ id }) => id}
              renderRow={(key) => (
                <KeyRow lockKey={key} keyType={keyType} onClick={() => this.openKey(key, rows)} />
              )}
              onRefresh={keys.refresh}
            />
          )}
        </LoadableView>
      </Page>
    );
  }
}

interface KeyRowProps {
  lockKey: LockKeyRecord;
  keyType: KeyType;
  onClick: () => void;
}

const KeyRow = observer(function KeyRow({ lockKey, keyType, onClick }: KeyRowProps) {
  const { icon } = keyType === 'finger' ? {} : keyLabel(lockKey, keyType);
  return (
    <NormalTextCell
      title={lockKey.displayName}
      leftIcon={icon && (() => <Icon name={icon} />)}
      content={lockKey.forbidden ? '已禁用' : undefined}
      contentColor={COLOR.COLOR_DA1111}
      showEntryIcon
      onClick={onClick}
    />
  );
});
