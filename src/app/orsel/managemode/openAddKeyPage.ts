import { isHuaWeiRom, isiOS } from '@orsel/foundation/screen/PlatformUtils';
import type { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ParamsOf } from '@orsel/framework/routes';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { addableKeyTypes } from './addableKeyTypes';

/** Without a name of its own the key has that of its kind. */
type AddKeyParams = Omit<ParamsOf<'authKey'>, 'keyTypeName'> & { keyTypeName?: string };

/** Leads on to where the user gets such a key, in place of the present screen. */
export function openAddKeyPage(
  screen: BaseComponent,
  { keyTypeName, ...wanted }: AddKeyParams,
): void {
  const { authType, lockUser } = wanted;
  const kind = addableKeyTypes.find((one) => one.authType === authType);
  const key = { ...wanted, keyTypeName: keyTypeName ?? kind?.name ?? '' };
  if (authType === ble.SELECT_AUTH_PWD) {
    screen.replace('pwdSet', { lockUser });
  } else if (authType !== ble.SELECT_HUAWEI_PAY) {
    screen.replace('authKey', key);
  } else if (isiOS()) {
    screen.replace('authHuaWeiKeyGuideiOS', key);
  } else {
    screen.replace(isHuaWeiRom() ? 'authHuaWeiKeyGuideAndroid' : 'uNSupportHuaweiKey', key);
  }
}
