import { JPushType } from '@orsel/cloud/push/JPushType';
import { notifications } from '@orsel/foundation/constants/notifications';
import type { DeviceRow } from '@orsel/home/devices/DeviceRow';
import { sessions } from '../../cloud/accounts/Sessions';
import { type Visit, visits } from '../../cloud/Visits';
import { d1Locks } from '../../devices/d1/d1Locks';
import { ring } from '../../devices/general/atDoor';
import { locksAround } from '../../devices/lock/LocksAround';
import { typePassword } from '../../devices/lock/typePassword';
import { lockModels } from '../../sample/lockModels';
import type { World } from '../../world/World';
import { action } from '../Action';
import { locksNamed } from '../generalModels';

const group = 'Visitors';
const models = Object.fromEntries(lockModels.map(({ model }) => [model, model]));
const door = { label: 'Lock', value: 'F8C', choices: models };

const lockOfSomebody = (world: World, model: string) =>
  sessions(world)
    .all()
    .flatMap(({ account }) => account.cardRows())
    .find(({ deviceModel }) => deviceModel === model);

/** What the app is told when the person taps the notification. */
function noticeOf({ architectureType, sn, deviceId }: DeviceRow) {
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

export const visitorActions = [
  action({
    name: 'ring',
    title: 'Ring at a door',
    group,
    fields: {
      model: door,
      way: {
        label: 'The lock sends',
        value: 'plain',
        choices: { plain: 'The request alone', photo: 'A photo', video: 'Live video' },
      },
    },
    run(world, { model, way }) {
      const lock = lockOfSomebody(world, model);
      if (!lock) {
        const text = `Nobody who is signed in has a ${model} lock.`;
        world.events.add({ kind: 'world', title: 'Nobody hears the bell', text });
        return undefined;
      }
      const { tid } = visits(world).ring(lock.sn ?? '', way as Visit['way']);
      for (const home of locksNamed(world, model)) ring(home);
      const text = `Somebody is at the door of "${lock.nickname}".`;
      world.phone.receiveMessage({ type: JPushType.JPUSH_REMOTE_UNLOCK_REQUEST, data: lock.sn });
      world.phone.receiveNotification('Quillmarsh', text, noticeOf(lock));
      return { tid };
    },
  }),

  action({
    name: 'typePassword',
    title: 'Type a password at a lock',
    group,
    fields: { model: door, password: { label: 'Digits', value: '' } },
    run(world, { model, password }) {
      const typed = password.replace(/\s/g, '');
      const lock = locksAround(world).ofModel(model);
      const [d1Lock] = d1Locks(world).values();
      return { opens: lock ? typePassword(lock, typed) : d1Lock?.typePassword(typed) === true };
    },
  }),
];
