import { SystemManager } from '@orsel/cloud/bridges/SystemManager';
import { Log_W } from '@orsel/foundation/log/Log';
import { isiOS } from '@orsel/foundation/screen/PlatformUtils';
import { BasePageStore } from '@orsel/framework/BasePageStore';
import { CardController } from '@orsel/home/devices/CardController';
import { strings } from '@orsel/i18n/strings';
import { canOpenUrl, openUrl } from '@platform/openUrl';
import type { InfoRow } from './InfoRow';

export class DeviceInfoToolPageStore extends BasePageStore {
  readonly name = 'DeviceInfoToolPageStore';

  constructor(readonly infoList: readonly InfoRow[]) {
    super();
  }

  copy({ title, value }: InfoRow): void {
    new SystemManager().copyContent(value);
    this.pageView.showHUDMessage(strings('sanitizerInfoPage.itemCopySuccessMsg', { title }));
  }

  async call({ value }: InfoRow): Promise<void> {
    const address = `tel:${value}`;
    try {
      // An iPhone without telephone complains to the user otherwise.
      if (!isiOS() || (await canOpenUrl(address))) {
        await openUrl(address);
      }
    } catch (failure) {
      Log_W('The phone calls nobody', failure);
    }
  }

  openBrowser({ value }: InfoRow): void {
    CardController.getInstance().openBrowser(null, value);
  }
}
