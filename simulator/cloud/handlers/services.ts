/*
 * Tells the app which paid services exist for a lock: what is for sale, what a subscription can be
 * upgraded to, what is running and what to remind the user of. It only reads; orders are placed
 * through other calls of the same payment API.
 */
import { paymentCalls } from '@orsel/cloud/api/paymentCalls';
import { handleCalls } from '../CallHandlers';
import type { CloudRequest } from '../CloudRequest';
import { requireDevice } from '../locks/requireGeneralLock';
import { listUpgrades } from '../purchase/listUpgrades';
import { listOffers } from '../purchase/offers';
import { requireSubscription } from '../purchase/requireOrder';
import { shop } from '../purchase/Shop';

/**
 * The subscriptions cover all devices of the world, so the caller's access to this device is
 * checked before they are handed out.
 */
function getSubscriptions(request: CloudRequest<{ readonly deviceId: string }>) {
  requireDevice(request, request.fields.deviceId);
  return shop(request.world).subscriptions;
}

export const services = handleCalls(paymentCalls, {
  GENERAL_LOCK_PAYMENT_GET_SUPPORTED_MERCHS: ({ fields }) => listOffers(fields.deviceModel),

  // The current time is passed in because the upgrades on offer depend on it.
  GENERAL_LOCK_PAYMENT_GET_UPGRADEABLE_MERCH_SPEC: (request) =>
    listUpgrades(requireSubscription(request, request.fields.orderId), request.world.clock.now()),

  GENERAL_LOCK_PAYMENT_GET_CURRENT_DEVICE_AVAILABLE_SERVICE_LIST: (request) =>
    getSubscriptions(request).services(request.fields.deviceId),

  GENERAL_LOCK_PAYMENT_GET_DEVICE_REMINDERS: (request) =>
    getSubscriptions(request).reminders(request.fields.deviceId),
});
