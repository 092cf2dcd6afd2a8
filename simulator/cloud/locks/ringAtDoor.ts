import { JPushType } from '@orsel/cloud/push/JPushType';
import type { DeviceRow } from '@orsel/devices/DeviceRow';
import { notifications } from '@orsel/foundation/constants/notifications';
import { translations } from '../../sample/translations';
import type { World } from '../../world/World';
import { sessions } from '../accounts/Sessions';
import { pickTranslation } from '../pickTranslation';
import { type Visit, visits } from '../Visits';

function buildNotificationPayload({ architectureType, sn, deviceId }: DeviceRow) {
  switch (architectureType) {
    case 'D1':
      return { type: notifications.HOME_NOTIFY_TYPE_REMOTE_UNLOCK_D1, data: sn };
    case 'General': {
      const data = JSON.stringify({ deviceId });
      return { type: notifications.HOME_NOTIFY_TYPE_REMOTE_UNLOCK_GENERAL, data };
    }
    default:
      return { type: notifications.HOME_NOTIFY_TYPE_REMOTE_UNLOCK, data: sn };
  }
}

export function ringAtDoor(
  world: World,
  serial: string,
  ringType: Visit['ringType'],
): Visit | undefined {
  const row = sessions(world)
    .all()
    .flatMap(({ account }) => account.cardRows())
    .find(({ sn }) => sn === serial);
  if (!row) {
    const text = 'No signed-in user has this lock.';
    world.events.add({ kind: 'world', title: 'Nobody was notified', text });
    return undefined;
  }
  const visit = visits(world).ring(serial, ringType);
  const { nickname } = row;
  const text = pickTranslation(
    world,
    translations(
      `Somebody is at the door of "${nickname}".`,
      `“${nickname}”门外有访客。`,
      `“${nickname}”門外有訪客。`,
    ),
  );
  world.phone.receiveMessage({ type: JPushType.JPUSH_REMOTE_UNLOCK_REQUEST, data: serial });
  world.phone.receiveNotification('Quillmarsh', text, buildNotificationPayload(row));
  return visit;
}
