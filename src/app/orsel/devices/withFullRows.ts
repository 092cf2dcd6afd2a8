import { uiProfile } from '@orsel/foundation/constants/uiProfile';
import type { Container } from './profiles/UIProfile';

const { size, Code } = uiProfile.UI_PROFILE.DeviceDetail;

export const placeholder: Container = { Category: 'placeHolder', size: size.SMALL };

/** Small containers without a known `Code` are not shown as tiles. */
const isSmallTile = (container: Container) =>
  container.size === size.SMALL && Object.hasOwn(Code, container.Code ?? '');

/** A row has room for two small tiles. Adds a placeholder after an odd number of them. */
export function withFullRows(containers: readonly Container[]): Container[] {
  const rows: Container[] = [];
  let smallCount = 0;
  const fillRow = () => {
    if (smallCount % 2 === 1) {
      rows.push(placeholder);
      smallCount = 0;
    }
  };
  for (const container of containers) {
    if (container.size !== size.SMALL) {
      fillRow();
    } else if (isSmallTile(container)) {
      smallCount += 1;
    }
    rows.push(container);
  }
  fillRow();
  return rows;
}
