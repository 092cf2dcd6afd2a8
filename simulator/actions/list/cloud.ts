import { errorCodes } from '@orsel/foundation/constants/errorCodes';
import { type Fault, faults } from '../../cloud/Faults';
import { news } from '../../cloud/news';
import { action } from '../Action';

const slow = { delay: 1500 };

const howCallsFail: Readonly<Record<string, Fault | undefined>> = {
  silent: { silent: true },
  late: { delay: 4000 },
  unreachable: { unreachable: true },
  nonsense: { nonsense: true },
  broken: { status: errorCodes.ERROR_HTTP_500 },
  expired: { code: errorCodes.ERROR_HTTP_AUTH_EXPIRE },
};

/** The codes with which the clouds refuse. The lower ones are HTTP statuses. */
const refusals = Object.entries(errorCodes).flatMap(([name, code]) =>
  name.startsWith('ERR') && code > 1000 ? [name] : [],
);

export const cloudActions = [
  action({
    name: 'setNetwork',
    title: 'Network',
    group: 'Phone',
    fields: {
      state: {
        label: 'Network',
        value(world) {
          if (!world.phone.online) return 'none';
          return faults(world).present('all')?.delay ? 'slow' : 'good';
        },
        choices: { good: 'Good', slow: 'Slow', none: 'None' },
      },
    },
    run(world, { state }) {
      if (state === 'slow') faults(world).set('all', slow);
      else faults(world).clear('all');
      world.phone.online = state !== 'none';
    },
  }),

  action({
    name: 'failCall',
    title: 'Have a call fail',
    group: 'Cloud',
    fields: {
      call: { label: 'Name of the call, or "all"', value: 'all' },
      how: {
        label: 'How',
        value: 'silent',
        choices: {
          none: 'It works again',
          silent: 'No answer ever',
          late: 'Answers after 4 s',
          unreachable: "Can't be reached",
          nonsense: 'Answers nonsense',
          broken: 'Status 500',
          expired: 'Session expired',
          refused: 'Refused with the code',
        },
      },
      code: {
        label: 'Code',
        value: 'ERR_HTTP_SERVER_DATA_EXIST',
        choices: Object.fromEntries(refusals.map((name) => [name, name])),
      },
    },
    run(world, { call, how, code }) {
      const refusal = { code: errorCodes[code as keyof typeof errorCodes] };
      const fault = how === 'refused' ? refusal : howCallsFail[how];
      if (fault) faults(world).set(call, fault);
      else faults(world).clear(call);
    },
  }),

  action({
    name: 'offerUpgrade',
    title: 'New app version',
    group: 'Cloud',
    fields: {
      kind: {
        label: 'Kind',
        value(world) {
          const { upgrade } = news(world);
          if (!upgrade) return 'none';
          return upgrade.type === 0 ? 'optional' : 'forced';
        },
        choices: { none: 'None', optional: 'Optional', forced: 'Forced' },
      },
    },
    run(world, { kind }) {
      const descriptions = {
        en: 'Doors open faster, and batteries last longer.',
        zhCN: '开门更快，续航更久。',
        zhHK: '開門更快，續航更久。',
      };
      news(world).upgrade =
        kind === 'none'
          ? undefined
          : {
              type: kind === 'optional' ? 0 : 1,
              innerVersion: Number(world.phone.facts.buildNumber) + 100,
              version: '7.7.0',
              ctime: world.clock.now(),
              size: 48_000_000,
              url: 'https://media.quillmarsh.test/lumora-7.7.0.apk',
              desc: descriptions.en,
              descV2: JSON.stringify(descriptions),
            };
    },
  }),

  action({
    name: 'publishAnnouncement',
    title: 'Publish an announcement',
    group: 'Cloud',
    fields: { text: { label: 'Text', value: 'The service rests on Sunday from 2 to 4 a.m.' } },
    run(world, { text }) {
      const { announcements } = news(world);
      // The app learns from the title how much room the text needs.
      const html = `<p style="font: 15px/1.5 sans-serif">${text}</p><script>
        requestAnimationFrame(() => { document.title = document.documentElement.offsetHeight });
      </script>`;
      announcements.push({
        id: announcements.length + 1,
        type: 0,
        startPromptTime: Math.floor(world.clock.now() / 1000),
        promptType: 1,
        content: JSON.stringify({ zhCN: html, zhHK: html, en: html, default: 'en' }),
      });
    },
  }),
];
