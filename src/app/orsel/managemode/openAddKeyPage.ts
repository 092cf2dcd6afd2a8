import { isHuaWeiRom, isiOS } from '@orsel/foundation/screen/PlatformUtils';
import type { BaseComponent } from '@orsel/framework/BaseComponent';
import type { ParamsOf } from '@orsel/framework/routes';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { addableKeyTypes } from './addableKeyTypes';

type AddKeyParams = Omit<ParamsOf<'authKey'>, 'keyTypeName'> & { keyTypeName?: string };

/** Replaces the current screen with the screen for adding this kind of key. */
export function openAddKeyPage(
  screen: BaseComponent,
  { keyTypeName, ...params }: AddKeyParams,
): void {
  const { authType, lockUser } = params;
  const addableType = addableKeyTypes.find((keyType) => keyType.authType === authType);
  const newKey = { ...params, keyTypeName: keyTypeName ?? addableType?.name ?? '' };
  if (authType === ble.SELECT_AUTH_PWD) {
    screen.replace('pwdSet', { lockUser });
  } else if (authType !== ble.SELECT_HUAWEI_PAY) {
    screen.replace('authKey', newKey);
  } else if (isiOS()) {
    screen.replace('authHuaWeiKeyGuideiOS', newKey);
  } else {
    screen.replace(isHuaWeiRom() ? 'authHuaWeiKeyGuideAndroid' : 'uNSupportHuaweiKey', newKey);
  }
}
