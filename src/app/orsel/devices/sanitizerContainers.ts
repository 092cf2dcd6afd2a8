import { uiProfile } from '@orsel/foundation/constants/uiProfile';
import { CommonUtils } from '@orsel/foundation/utils/CommonUtils';
import { getCurrentLocal } from '@orsel/i18n/strings';
import type { VersionRange } from './profiles/LocalizedFields';
import type { Container } from './profiles/UIProfile';
import { profileVersionUtils } from './profileVersionUtils';
import { withFullRows } from './withFullRows';

const { Category } = uiProfile.UI_PROFILE.DeviceDetail;

/**
 * What the detail screen of a sanitizer shows, by the version that the device reports and by whether
 * it can remove haze.
 */
export function sanitizerContainers(
  containers: readonly Container[],
  version: string | null | undefined,
  removesHaze: boolean,
): Container[] {
  const shown = CommonUtils.isEmpty(version)
    ? containers
    : containersOf(containers, version, removesHaze);
  return withFullRows(shown);
}

function containersOf(containers: readonly Container[], version: string, removesHaze: boolean) {
  const fits = ({ MinVersion, MaxVersion }: VersionRange) =>
    profileVersionUtils.isShowWithVersion(version, MinVersion, MaxVersion);
  return containers
    .filter((one) => fits(one) && (removesHaze || one.Category !== Category.HazeRemovalContainer))
    .map((one) => {
      const isVariable =
        removesHaze || one.Category !== Category.EpidemicPreventionAndPurificationContainer;
      const variants = isVariable ? (one.ContentList ?? []).filter(fits) : [];
      return Object.assign({}, one, ...variants) as Container;
    });
}

/** What the device calls its purification mode; the last container that names it counts. */
export function purificationName(containers: readonly Container[]): string {
  const container = containers.findLast(
    (one) => one.size && one.Category === Category.EpidemicPreventionAndPurificationContainer,
  );
  return container?.[`Desc_${getCurrentLocal()}`] || '智能模式';
}
