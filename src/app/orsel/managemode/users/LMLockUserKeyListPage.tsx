import { CardList } from '@components/CardList';
import { Icon } from '@components/Icon';
import { NormalTextCell } from '@components/NormalTextCell';
import { Page } from '@components/Page';
import { COLOR } from '@orsel/foundation/constants/COLOR';
import { ManagedLockComponent } from '@orsel/framework/manage/ManagedLockComponent';
import type { ParamsOf, ScreenProps } from '@orsel/framework/routes';
import { StateView } from '@orsel/framework/widgets/StateView';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import type { LockKeyRecord } from '@orsel/lockchannel/records/LockKeyRecord';
import type { StackNavigationOptions } from '@react-navigation/stack';
import { observer } from 'mobx-react';
import type { KeyClass } from '../routes';
import { AddButton } from './AddButton';
import { keyClasses, lookOfKey } from './keyLooks';
import { LMLockUserKeyListPageStore } from './LMLockUserKeyListPageStore';

const adding = (keyType: KeyClass) => `添加${keyClasses[keyType].name}`;

/** The fingerprints, phones or cards of a user. */
@observer
export class LMLockUserKeyListPage extends ManagedLockComponent<
  LMLockUserKeyListPageStore,
  ScreenProps<'lockManageKeyList'>
> {
  // A method: the compiler loses what a static field of a decorated class holds.
  static navigationOptions(params: ParamsOf<'lockManageKeyList'>): StackNavigationOptions {
    const { keyType, add } = params;
    return {
      title: keyClasses[keyType].name,
      // A phone becomes a key by itself.
      headerRight:
        keyType === 'phone' ? undefined : () => <AddButton label={adding(keyType)} onPress={add} />,
    };
  }

  constructor(props: ScreenProps<'lockManageKeyList'>) {
    super(props, new LMLockUserKeyListPageStore(props.params));
  }

  override componentDidMount(): void {
    super.componentDidMount();
    this.props.navigation.setParams({ add: this.addKey });
  }

  private readonly addKey = () => {
    const { userInfo: lockUser, keyType } = this.props.params;
    if (keyType === 'finger') {
      const keyTypeName = keyClasses.finger.name;
      this.navigate('authKey', { lockUser, authType: ble.SELECT_AUTH_FINGER, keyTypeName });
    } else {
      this.navigate('selectAddCardKey', { lockUser });
    }
  };

  private readonly openKey = (keyInfo: LockKeyRecord) => {
    const { userInfo, keyType } = this.props.params;
    const { keys = [] } = this.store;
    if (keyType === 'finger') {
      this.navigate('lockManageFingerDetail', { userInfo, keyInfo, keyType });
    } else {
      this.navigate('lockManageLockKeyDetail', { userInfo, keyInfo, keyType, keys });
    }
  };

  override render() {
    const { keys, load } = this.store;
    return (
      <Page fill>
        {keys?.length ? (
          <CardList
            rows={keys}
            keyOf={({ id }) => id}
            renderRow={(key) => (
              <KeyRow
                lockKey={key}
                keyType={this.props.params.keyType}
                onClick={() => this.openKey(key)}
              />
            )}
            refresh={load}
          />
        ) : (
          this.renderNothing()
        )}
      </Page>
    );
  }

  private renderNothing() {
    const { keys, hasFailed, load } = this.store;
    const { keyType } = this.props.params;
    if (!keys) {
      return <StateView state={hasFailed ? 'failed' : 'loading'} onRetry={load} />;
    }
    const { name, icon } = keyClasses[keyType];
    return (
      <StateView
        state="empty"
        icon={icon}
        text={`暂无${name}`}
        action={keyType === 'phone' ? undefined : { title: adding(keyType), onPress: this.addKey }}
      />
    );
  }
}

interface KeyRowProps {
  lockKey: LockKeyRecord;
  keyType: KeyClass;
  onClick: () => void;
}

const KeyRow = observer(function KeyRow({ lockKey, keyType, onClick }: KeyRowProps) {
  const { icon } = keyType === 'finger' ? {} : lookOfKey(lockKey, keyType);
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
