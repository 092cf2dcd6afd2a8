import { SystemManager } from '@orsel/cloud/bridges/SystemManager';
import { Log_W } from '@orsel/foundation/log/Log';
import { isiOS } from '@orsel/foundation/screen/PlatformUtils';
import { strings } from '@orsel/i18n/strings';
import { canOpenUrl, openUrl } from '@platform/openUrl';
import type { BaseComponent } from '../BaseComponent';
import type { InfoRow } from './InfoRow';

export function copyInfo(page: BaseComponent, { title, value }: InfoRow): void {
  new SystemManager().copyContent(value);
  page.showHUDMessage(strings('sanitizerInfoPage.itemCopySuccessMsg', { title }));
}

export async function callNumber({ value }: InfoRow): Promise<void> {
  const url = `tel:${value}`;
  try {
    // iPads and other devices without telephony would show an error.
    if (!isiOS() || (await canOpenUrl(url))) {
      await openUrl(url);
    }
  } catch (error) {
    Log_W('The phone number could not be dialled', error);
  }
}
