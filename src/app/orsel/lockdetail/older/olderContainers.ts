import type { Container, ContainerSize } from '@orsel/devices/profiles/UIProfile';
import { uiProfile } from '@orsel/foundation/constants/uiProfile';

const { Category, size } = uiProfile.UI_PROFILE.DeviceDetail;

/** What the screen can draw, and the size of what is a tile. */
const usual: Readonly<Record<string, ContainerSize | undefined>> = {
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

/** The containers of a profile that this screen knows. Of several of a kind the last one decides. */
export function olderContainers(containers: readonly Container[]): Container[] {
  const lastOf = (kind: string | undefined, isIt = (_: Container) => true) =>
    containers.findLast((one) => one.Category === kind && isIt(one));
  return containers
    .filter(({ Category: kind = '' }) => Object.hasOwn(usual, kind))
    .map(({ Category: kind = '' }) => ({
      ...lastOf(kind),
      size: lastOf(kind, (one) => !!one.size)?.size ?? usual[kind],
    }));
}
