import type { LockVersion } from '@orsel/cloud/api/responses/locks';
import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { DeviceProfile } from '@orsel/devices/profiles/DeviceProfile';
import { locks } from '@orsel/foundation/constants/locks';
import { settings } from '@orsel/foundation/settings';
import type { InfoRow } from '@orsel/framework/information/InfoRow';

/** `type`: what a tap on the row does. */
const row = (
  title: string,
  value = '',
  type: 'copy' | 'openBrowser' | 'callPhone' = 'copy',
): InfoRow => ({ title, value, extParams: value ? { type } : undefined });

const hasValue = ({ value }: InfoRow) => value !== '';

export function deviceInfo(
  card: CardDeviceInfoModel,
  profile: DeviceProfile | undefined,
  newVersion: LockVersion | undefined,
): InfoRow[] {
  const { showType, architectureType, currentVersion, lockSn } = card;
  const firmware = row('固件版本', currentVersion || '暂无');
  // False for D1 locks, which report no version, and for locks that this phone can't use.
  const hasFirmwareRow =
    showType === locks.LOCK_INFO_SHOW_TYPE_NORMAL &&
    architectureType !== locks.LOCK_ARCHITECTURE_TYPE.D1;
  return [
    row('型号名称', profile?.DisplayDeviceModel || profile?.DeviceModel),
    row('品牌名称', profile?.BrandName),
    row('型号规格', profile?.DeviceStructure),
    ...(hasFirmwareRow
      ? [
          newVersion
            ? { ...firmware, extParams: { type: 'popNewVersion', data: newVersion } as const }
            : firmware,
        ]
      : []),
    row('序列号', lockSn),
  ].filter(hasValue);
}

const OWN_BRAND = 'Tolvin';

/** Locks of our own brand show all rows, other brands only rows with a value. */
export function makerInfo(profile: DeviceProfile): InfoRow[] {
  const { ManufacturerName, ManufacturerURL, WeChatPublicAccount, ServiceHotline } = profile;
  const isOwnBrand = profile.BrandName === OWN_BRAND;
  const defaults = isOwnBrand
    ? { account: 'Tolvin智能生活', hotline: settings.customerServicePhone }
    : {};
  return [
    row('公司名称', ManufacturerName),
    row('公司官网', ManufacturerURL, 'openBrowser'),
    row('微信公众号', WeChatPublicAccount || defaults.account),
    row('客服热线', ServiceHotline || defaults.hotline, 'callPhone'),
  ].filter((infoRow) => isOwnBrand || hasValue(infoRow));
}
