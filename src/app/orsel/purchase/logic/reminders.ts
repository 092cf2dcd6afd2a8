import { PAYMENT_API } from '@orsel/cloud/api/PAYMENT_API';
import type { ServiceReminder } from '@orsel/cloud/api/responses/purchase';
import { payment } from '@orsel/foundation/constants/payment';
import { currentUserSettings } from '@orsel/foundation/storage/currentUserSettings';

const { VISUAL_INTERCOM, ROLLING_CLOUD_STORAGE } = payment.LOCK_SERVICE_TYPE;

/** Whether the user has not closed it. */
const isActive = (reminder: ServiceReminder) =>
  currentUserSettings().getShowServiceReminders(reminder);

/** All that the cloud has to remind of, the earliest first. */
async function fetchReminders(deviceId: string): Promise<ServiceReminder[]> {
  const { data } = await PAYMENT_API.GENERAL_LOCK_PAYMENT_GET_DEVICE_REMINDERS({ deviceId });
  return [...(data ?? [])].sort((one, other) => one.begin - other.begin);
}

/** The reminders that the user has not closed. */
export async function fetchActiveReminders(deviceId: string): Promise<ServiceReminder[]> {
  const reminders = await fetchReminders(deviceId);
  const open = await Promise.all(reminders.map(isActive));
  return reminders.filter((_, place) => open[place]);
}

/** The earliest of each kind, unless the user has closed that one. */
export async function getServiceReminder(deviceId: string) {
  const reminders = await fetchReminders(deviceId);
  const earliest = async (type: number) => {
    const reminder = reminders.find((one) => one.type === type);
    return reminder && (await isActive(reminder)) ? reminder : undefined;
  };
  return {
    BuyVisualIntercomService: await earliest(VISUAL_INTERCOM),
    BuyRollingCloudStorageService: await earliest(ROLLING_CLOUD_STORAGE),
  };
}
