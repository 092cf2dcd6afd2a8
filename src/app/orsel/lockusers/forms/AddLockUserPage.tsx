import { Button } from '@components/Button';
import { Page } from '@components/Page';
import { PhoneNumberForm } from '@orsel/account/country/PhoneNumberForm';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import { locks } from '@orsel/foundation/constants/locks';
import { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ScreenProps } from '@orsel/framework/routes';
import { ZH } from '@orsel/i18n/ZH';
import { Keyboard } from 'react-native';
import { AddLockUserPageStore } from './AddLockUserPageStore';
import type { D1User } from './d1Users';
import { Rights } from './Rights';

declare module '@orsel/framework/routes' {
  interface RouteParams {
    addLockUser: { lockInfo: CardDeviceInfoModel; userList: readonly D1User[] };
  }
}

/** Where a D1 lock is shared with somebody, by their phone number. */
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
      <Page foot={<Button title="添加" onPress={this.add} />}>
        <PhoneNumberForm
          number={this.store.number}
          countryLabel={ZH.LOGIN_PAGE_COUNTRY_TIP}
          placeholder={ZH.LOGIN_PAGE_PLEASE_INPUT_PHONE}
          onCountry={() => this.navigate('phoneAreCode')}
          onSubmit={this.add}
        />
        <Rights title="新用户权限：" role={locks.DEVICE_ROLE.NORMAL} />
      </Page>
    );
  }
}
