import { PAYMENT_API } from '@orsel/cloud/api/PAYMENT_API';
import type { ServiceReminder } from '@orsel/cloud/api/responses/purchase';
import { payment } from '@orsel/foundation/constants/payment';
import { currentUserSettings } from '@orsel/foundation/storage/currentUserSettings';

const { VISUAL_INTERCOM, ROLLING_CLOUD_STORAGE } = payment.LOCK_SERVICE_TYPE;

/** False if the user has closed the reminder. */
const isActive = (reminder: ServiceReminder) =>
  currentUserSettings().getShowServiceReminders(reminder);

/** Fetches the reminders about services that expire soon. */
async function fetchReminders(deviceId: string): Promise<ServiceReminder[]> {
  const { data } = await PAYMENT_API.GENERAL_LOCK_PAYMENT_GET_DEVICE_REMINDERS({ deviceId });
  return [...(data ?? [])].sort((a, b) => a.begin - b.begin);
}

/** Returns all reminders that the user hasn't closed. */
export async function fetchActiveReminders(deviceId: string): Promise<ServiceReminder[]> {
  const reminders = await fetchReminders(deviceId);
  const areActive = await Promise.all(reminders.map(isActive));
  return reminders.filter((_, index) => areActive[index]);
}

/** Returns only the earliest reminder for each type of service, or undefined if the user has closed it. */
export async function getServiceReminder(deviceId: string) {
  const reminders = await fetchReminders(deviceId);
  const earliest = async (type: number) => {
    const reminder = reminders.find((item) => item.type === type);
    return reminder && (await isActive(reminder)) ? reminder : undefined;
  };
  return {
    BuyVisualIntercomService: await earliest(VISUAL_INTERCOM),
    BuyRollingCloudStorageService: await earliest(ROLLING_CLOUD_STORAGE),
  };
}
