import { Button } from '@components/Button';
import { Page } from '@components/Page';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { locks } from '@orsel/foundation/constants/locks';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import { PhoneNumberForm } from '@orsel/framework/phonenumber/PhoneNumberForm';
import type { ScreenProps } from '@orsel/framework/routes';
import { Keyboard } from 'react-native';
import { AddLockUserPageStore } from './AddLockUserPageStore';
import type { D1User } from './d1Users';
import { Rights } from './Rights';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    addLockUser: { lockInfo: CardDeviceInfoModel; userList: readonly D1User[] };
  }
}

/** Shares a D1 lock with another account, by phone number. */
export class AddLockUserPage extends BaseComponent<
  AddLockUserPageStore,
  ScreenProps<'addLockUser'>
> {
  constructor(props: ScreenProps<'addLockUser'>) {
    super(props, new AddLockUserPageStore(props.params));
  }

  private readonly add = () => {
    Keyboard.dismiss();
    return this.store.addLockUser();
  };

  override render() {
    return (
      <Page footer={<Button title="添加" onPress={this.add} />}>
        <PhoneNumberForm
          number={this.store.number}
          countryLabel="国家/地区"
          placeholder="请输入手机号"
          onCountryPress={() => this.navigate('phoneAreCode')}
          onSubmit={this.add}
        />
        <Rights title="新用户权限：" role={locks.DEVICE_ROLE.NORMAL} />
      </Page>
    );
  }
}
