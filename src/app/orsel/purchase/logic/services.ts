import { PAYMENT_API } from '@orsel/cloud/api/PAYMENT_API';
import type { DeviceService } from '@orsel/cloud/api/responses/purchase';
import { payment } from '@orsel/foundation/constants/payment';

const { LOCK_SERVICE_STATUS: state, LOCK_SERVICE_TYPE: serviceType } = payment;

/** A service of a device. `end` is its last second. */
export interface Service extends DeviceService {
  /** True if the service is active but expires soon. */
  readonly toExpireTime: boolean;
}

/** The keys are the codes that a device's features profile uses for these services. */
export interface ServicesByKind {
  readonly BuyVisualIntercomService: readonly Service[];
  readonly BuyRollingCloudStorageService: readonly Service[];
}

/** Sorts by status (active first), then by `spec` (longer storage first), then by start. */
const compareServices = (a: DeviceService, b: DeviceService) =>
  a.status - b.status || b.spec - a.spec || a.begin - b.begin;

/** Loads the services of a device from the cloud, and groups them by type. */
export async function disposeAvailableServiceList(
  deviceId: string,
): Promise<ServicesByKind | undefined> {
  const { data, time } =
    await PAYMENT_API.GENERAL_LOCK_PAYMENT_GET_CURRENT_DEVICE_AVAILABLE_SERVICE_LIST({ deviceId });
  if (!data?.length) {
    return undefined;
  }
  const services = [...data].sort(compareServices).map((service) => ({
    ...service,
    // The cloud sends the midnight after the last day, which would be displayed as the next day.
    end: service.end - 1000,
    toExpireTime: isExpiringSoon(service, time),
  }));
  const ofType = (type: number) => services.filter((service) => service.type === type);
  return {
    BuyVisualIntercomService: ofType(serviceType.VISUAL_INTERCOM),
    BuyRollingCloudStorageService: ofType(serviceType.ROLLING_CLOUD_STORAGE),
  };
}

/** `now`: the cloud's time, because the phone's clock may be wrong. 0 if the response has no time. */
const isExpiringSoon = ({ status, lifeLong, firstReminderTime }: DeviceService, now = 0) =>
  status === state.IN_EFFECT && !lifeLong && now !== 0 && now >= firstReminderTime;

/** Resolves to the first service of this type, which is the active one if there is any. */
export async function fetchCurrentService(
  deviceId: string,
  type: number,
): Promise<Service | undefined> {
  const services = await disposeAvailableServiceList(deviceId);
  if (type === serviceType.VISUAL_INTERCOM) {
    return services?.BuyVisualIntercomService[0];
  }
  return type === serviceType.ROLLING_CLOUD_STORAGE
    ? services?.BuyRollingCloudStorageService[0]
    : undefined;
}
