import { PAYMENT_API } from '@orsel/cloud/api/PAYMENT_API';
import type { DeviceService } from '@orsel/cloud/api/responses/purchase';
import { payment } from '@orsel/foundation/constants/payment';

const { LOCK_SERVICE_STATUS: state, LOCK_SERVICE_TYPE: kind } = payment;

/** A service of a device. Its `end` is the last second that it covers. */
export interface Service extends DeviceService {
  /** It runs, and is about to end. */
  readonly toExpireTime: boolean;
}

/** By the codes that the kinds have in a device's features profile. */
export interface ServicesByKind {
  readonly BuyVisualIntercomService: readonly Service[];
  readonly BuyRollingCloudStorageService: readonly Service[];
}

/** What runs comes first, and of that the greatest. */
const byWeight = (one: DeviceService, other: DeviceService) =>
  one.status - other.status || other.spec - one.spec || one.begin - other.begin;

/** Nothing when the device has no service at all. */
export async function disposeAvailableServiceList(
  deviceId: string,
): Promise<ServicesByKind | undefined> {
  const { data, time } =
    await PAYMENT_API.GENERAL_LOCK_PAYMENT_GET_CURRENT_DEVICE_AVAILABLE_SERVICE_LIST({ deviceId });
  if (!data?.length) {
    return undefined;
  }
  const services = [...data].sort(byWeight).map((service) => ({
    ...service,
    // It ends as the next day begins, and would be shown as if it held for that.
    end: service.end - 1000,
    toExpireTime: isEnding(service, time),
  }));
  const ofKind = (type: number) => services.filter((service) => service.type === type);
  return {
    BuyVisualIntercomService: ofKind(kind.VISUAL_INTERCOM),
    BuyRollingCloudStorageService: ofKind(kind.ROLLING_CLOUD_STORAGE),
  };
}

/** `now` is the back end's, since the phone's clock may be wrong. */
const isEnding = ({ status, lifeLong, firstReminderTime }: DeviceService, now = 0) =>
  status === state.IN_EFFECT && !lifeLong && now !== 0 && now >= firstReminderTime;

/** The service that counts for a kind, if the device has any. */
export async function fetchCurrentService(
  deviceId: string,
  type: number,
): Promise<Service | undefined> {
  const services = await disposeAvailableServiceList(deviceId);
  if (type === kind.VISUAL_INTERCOM) {
    return services?.BuyVisualIntercomService[0];
  }
  return type === kind.ROLLING_CLOUD_STORAGE
    ? services?.BuyRollingCloudStorageService[0]
    : undefined;
}
