import { JPushType } from '@orsel/cloud/push/JPushType';
import { CONSTANT } from '@orsel/foundation/constants/CONSTANT';
import { sessions } from '../../cloud/accounts/Sessions';
import { news } from '../../cloud/news';
import { action } from '../Action';

const group = 'Cloud';
const otherPhone = 'Phone S9';

/** Push messages whose only data is a text. */
const messageTypes = {
  [JPushType.JPUSH_LOCK_NOT_ENOUGH_POWER]: 'Low battery',
  [JPushType.JPUSH_LOCK_UNUSUAL_SHAKE]: 'The lock was shaken',
  [JPushType.JPUSH_LOCK_UNUSUAL_PRIZE]: 'The lock was tampered with',
  [JPushType.JPUSH_CLOSE_DOOR_REMIND]: 'The door was left open',
  [JPushType.JPUSH_LOCK_RECORD]: 'New record (refreshes the list)',
};

const releaseNotes = {
  en: 'Doors open faster, and batteries last longer.',
  zhCN: '开门更快，续航更久。',
  zhHK: '開門更快，續航更久。',
};

export const cloudActions = [
  action({
    name: 'sendNotification',
    title: 'Notification',
    group,
    fields: { text: { value: 'Your cloud storage has a new plan.' } },
    run({ phone }, { text }) {
      const type = CONSTANT.HOME_NOTIFY_TYPE_SERVICE_CHANGE;
      phone.receiveNotification('Quillmarsh', text, { type, text });
    },
  }),

  action({
    name: 'sendMessage',
    title: 'Silent push message',
    group,
    fields: {
      type: {
        label: 'Type',
        value: String(JPushType.JPUSH_LOCK_NOT_ENOUGH_POWER),
        choices: messageTypes,
      },
      data: { label: 'Text', value: 'Please check your front door.' },
    },
    run({ phone }, { type, data }) {
      phone.receiveMessage({ type: Number(type), data });
    },
  }),

  action({
    name: 'signInElsewhere',
    title: 'Sign in on another phone',
    group,
    run(world) {
      const { phone, clock } = world;
      const signedIn = sessions(world).all();
      for (const session of signedIn) {
        sessions(world).end(session);
      }
      if (signedIn.length === 0) {
        return;
      }
      // The message (type 71) signs out the running app. The notification (type 10) informs the user.
      phone.receiveMessage({ type: 71, data: '' });
      phone.receiveNotification('Quillmarsh', `Your account was signed in on ${otherPhone}.`, {
        type: 10,
        data: JSON.stringify({ timestamp: clock.now(), phoneModel: otherPhone }),
      });
    },
  }),

  action({
    name: 'publishAnnouncement',
    title: 'Announcement',
    group,
    fields: { text: { value: 'Maintenance on Sunday from 2 to 4 a.m.' } },
    run(world, { text }) {
      const { announcements } = news(world);
      // The page reports its height in the title, so that the app can size the dialog.
      const html = `<p style="font: 15px/1.5 sans-serif">${text}</p><script>
        requestAnimationFrame(() => { document.title = document.documentElement.offsetHeight });
      </script>`;
      announcements.push({
        id: announcements.length + 1,
        // For all users
        type: 0,
        startPromptTime: Math.floor(world.clock.now() / 1000),
        // Each user sees it once.
        promptType: 1,
        content: JSON.stringify({ zhCN: html, zhHK: html, en: html, default: 'en' }),
      });
    },
  }),

  action({
    name: 'offerUpgrade',
    title: 'App update',
    group,
    fields: {
      kind: {
        value(world) {
          const { upgrade } = news(world);
          if (!upgrade) {
            return 'none';
          }
          return upgrade.type === 0 ? 'optional' : 'forced';
        },
        choices: { none: 'None', optional: 'Optional', forced: 'Required' },
      },
    },
    run(world, { kind }) {
      news(world).upgrade =
        kind === 'none'
          ? undefined
          : {
              type: kind === 'optional' ? 0 : 1,
              innerVersion: Number(world.phone.properties.buildNumber) + 100,
              version: '7.7.0',
              ctime: world.clock.now(),
              size: 48_000_000,
              url: 'https://media.quillmarsh.test/lumora-7.7.0.apk',
              desc: releaseNotes.en,
              descV2: JSON.stringify(releaseNotes),
            };
    },
  }),
];
