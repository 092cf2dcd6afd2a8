import type { LockVersion } from '@orsel/cloud/api/responses/locks';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { locks } from '@orsel/foundation/constants/locks';
import { settings } from '@orsel/foundation/settings';
import type { InfoRow } from '@orsel/framework/information/InfoRow';

// What there is to know of a lock and of its maker, in Chinese whatever the language of the app.

/** A press copies the value, calls the number or opens the address; without a value it does nothing. */
const row = (
  title: string,
  value = '',
  type: 'copy' | 'openBrowser' | 'callPhone' = 'copy',
): InfoRow => ({ title, value, extParams: value ? { type } : undefined });

const hasValue = ({ value }: InfoRow) => value !== '';

/** `newer`: the firmware that the lock could have. */
export function deviceInfo(
  card: CardDeviceInfoModel,
  profile: DeviceProfile | undefined,
  newer: LockVersion | undefined,
): InfoRow[] {
  const { showType, architectureType, currentVersion, lockSn } = card;
  const firmware = row('固件版本', currentVersion || '暂无');
  const isFirmwareTold =
    showType === locks.LOCK_INFO_SHOW_TYPE_NORMAL &&
    architectureType !== locks.LOCK_ARCHITECTURE_TYPE.D1;
  return [
    row('型号名称', profile?.DisplayDeviceModel || profile?.DeviceModel),
    row('品牌名称', profile?.BrandName),
    row('型号规格', profile?.DeviceStructure),
    ...(isFirmwareTold
      ? [
          newer
            ? { ...firmware, extParams: { type: 'popNewVersion', data: newer } as const }
            : firmware,
        ]
      : []),
    row('序列号', lockSn),
  ].filter(hasValue);
}

const OWN_BRAND = 'Tolvin';

/** Of the locks' own brand there are always all rows, of others those that say something. */
export function makerInfo(profile: DeviceProfile): InfoRow[] {
  const { ManufacturerName, ManufacturerURL, WeChatPublicAccount, ServiceHotline } = profile;
  const isOwn = profile.BrandName === OWN_BRAND;
  const usual = isOwn ? { account: 'Tolvin智能生活', hotline: settings.customerServicePhone } : {};
  return [
    row('公司名称', ManufacturerName),
    row('公司官网', ManufacturerURL, 'openBrowser'),
    row('微信公众号', WeChatPublicAccount || usual.account),
    row('客服热线', ServiceHotline || usual.hotline, 'callPhone'),
  ].filter((one) => isOwn || hasValue(one));
}
