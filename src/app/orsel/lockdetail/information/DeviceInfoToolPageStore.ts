import { cards } from '@orsel/devices/CardController';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import type { InfoRow } from '@orsel/framework/information/InfoRow';
import { callNumber, copyInfo } from '@orsel/framework/information/infoActions';

export class DeviceInfoToolPageStore extends BasePageStore {
  readonly name = 'DeviceInfoToolPageStore';

  constructor(readonly infoList: readonly InfoRow[]) {
    super();
  }

  copy(row: InfoRow): void {
    copyInfo(this.pageView, row);
  }

  call(row: InfoRow): Promise<void> {
    return callNumber(row);
  }

  openBrowser({ value }: InfoRow): void {
    cards().openBrowser(value);
  }
}
