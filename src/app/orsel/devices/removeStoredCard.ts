import { EventType } from '@orsel/foundation/constants/EventType';
import { DBUtils } from '@orsel/foundation/database/DBUtils';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { Log_W } from '@orsel/foundation/log/Log';
import { currentUserSettings } from '@orsel/foundation/storage/currentUserSettings';

/**
 * Deletes the stored card of a device that was removed from the account. Otherwise the card would reappear
 * when the app starts offline. Also closes the device's screens.
 */
export async function removeStoredCard(sn: string): Promise<void> {
  const settings = currentUserSettings();
  // The home screen's first cards are also stored as a setting.
  const firstCards = await settings.getFirstCards();
  settings.setFirstCards(firstCards.filter((card) => card.sn !== sn));
  await DBUtils.getCardDeviceInfoHelper()
    .delete(sn)
    .catch((error) => Log_W('The card of a removed device could not be deleted', error));
  AppEventBus.emit(EventType.EVENT_TYPE_ON_DEVICE_GONE, sn);
}
