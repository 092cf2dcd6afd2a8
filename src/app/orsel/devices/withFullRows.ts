import { uiProfile } from '@orsel/foundation/constants/uiProfile';
import type { Container } from './profiles/UIProfile';

const { size, Code } = uiProfile.UI_PROFILE.DeviceDetail;

/** An empty cell beside a small tile. */
export const placeholder: Container = { Category: 'placeHolder', size: size.SMALL };

const isDrawnSmall = (container: Container) =>
  container.size === size.SMALL && Object.hasOwn(Code, container.Code ?? '');

/** Small tiles stand two to a row, so odd ones get an empty neighbour. */
export function withFullRows(containers: readonly Container[]): Container[] {
  const rows: Container[] = [];
  let small = 0;
  const fillRow = () => {
    if (small % 2 === 1) {
      rows.push(placeholder);
      small = 0;
    }
  };
  for (const container of containers) {
    if (container.size !== size.SMALL) {
      fillRow();
    } else if (isDrawnSmall(container)) {
      small += 1;
    }
    rows.push(container);
  }
  fillRow();
  return rows;
}
