import type { Container, ContainerSize } from '@orsel/devices/profiles/UIProfile';
import { uiProfile } from '@orsel/foundation/constants/uiProfile';

const { Category, size } = uiProfile.UI_PROFILE.DeviceDetail;

/** Default tile sizes of the supported categories. Undefined for categories that aren't tiles. */
const defaultSizes: Readonly<Record<string, ContainerSize | undefined>> = {
  [Category.DeviceLogoContainer]: undefined,
  [Category.DeviceStatusContainer]: undefined,
  [Category.LogContainer]: undefined,
  [Category.RemoteOptContainer]: size.MIDDLE,
  [Category.RemoteUnlockContainer]: size.SMALL,
  [Category.OtpContainer]: size.SMALL,
  [Category.UserManageContainer]: size.MIDDLE,
  [Category.VideoRemoteLookContainer]: size.MIDDLE,
  [Category.RemoteSetContainer]: size.MIDDLE,
};

/**
 * Returns the containers that the older lock screen supports. This screen expects one container of each
 * category. If there are more, they all get the data of the last one, and the last size that is defined.
 */
export function olderContainers(containers: readonly Container[]): Container[] {
  const lastOf = (kind: string | undefined, matches = (_: Container) => true) =>
    containers.findLast((one) => one.Category === kind && matches(one));
  return containers
    .filter(({ Category: kind = '' }) => Object.hasOwn(defaultSizes, kind))
    .map(({ Category: kind = '' }) => ({
      ...lastOf(kind),
      size: lastOf(kind, (one) => !!one.size)?.size ?? defaultSizes[kind],
    }));
}
