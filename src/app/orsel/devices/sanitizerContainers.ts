import { uiProfile } from '@orsel/foundation/constants/uiProfile';
import { CommonUtils } from '@orsel/foundation/utils/CommonUtils';
import { getCurrentLocal } from '@orsel/i18n/strings';
import type { VersionRange } from './profiles/LocalizedFields';
import type { Container } from './profiles/UIProfile';
import { profileVersionUtils } from './profileVersionUtils';
import { withFullRows } from './withFullRows';

const { Category } = uiProfile.UI_PROFILE.DeviceDetail;

/**
 * Returns the containers that the sanitizer's firmware supports, or all of them if the version is unknown.
 */
export function selectSanitizerContainers(
  containers: readonly Container[],
  version: string | null | undefined,
  removesHaze: boolean,
): Container[] {
  const shown = CommonUtils.isEmpty(version)
    ? containers
    : selectSupported(containers, version, removesHaze);
  return withFullRows(shown);
}

function selectSupported(containers: readonly Container[], version: string, removesHaze: boolean) {
  const isSupported = ({ MinVersion, MaxVersion }: VersionRange) =>
    profileVersionUtils.isShowWithVersion(version, MinVersion, MaxVersion);
  return containers
    .filter(
      (container) =>
        isSupported(container) &&
        (removesHaze || container.Category !== Category.HazeRemovalContainer),
    )
    .map((container) => {
      // The variants in `ContentList` override fields of their container. In the container for purification,
      // they are only for sanitizers that can remove haze.
      const hasVariants =
        removesHaze || container.Category !== Category.EpidemicPreventionAndPurificationContainer;
      const variants = hasVariants ? (container.ContentList ?? []).filter(isSupported) : [];
      return Object.assign({}, container, ...variants) as Container;
    });
}

/** Returns the name of the purification mode from its tile. Only containers with a `size` are tiles. */
export function getPurificationName(containers: readonly Container[]): string {
  const purification = containers.findLast(
    (container) =>
      container.size && container.Category === Category.EpidemicPreventionAndPurificationContainer,
  );
  return purification?.[`Desc_${getCurrentLocal()}`] || '智能模式';
}
