import { android, ios } from '../../phone/phoneModels';
import { type PaceName, pace } from '../../world/Pace';
import { action } from '../Action';
import { restartApp } from '../restartApp';

const group = 'Phone';

export const phoneActions = [
  action({
    name: 'choosePhone',
    title: 'Type',
    group,
    fields: {
      kind: {
        value: ({ phone }) => phone.properties.os,
        choices: { android: 'Android', ios: 'iPhone' },
      },
    },
    run(world, { kind }) {
      const { locale } = world.phone.properties;
      world.phone.properties = { ...(kind === 'ios' ? ios : android), locale };
      restartApp(world, `The app now runs on an ${kind === 'ios' ? 'iPhone' : 'Android phone'}`);
    },
  }),

  action({
    name: 'chooseLanguage',
    title: 'Language',
    group,
    fields: {
      locale: {
        value: ({ phone }) => phone.properties.locale,
        choices: { 'en-US': 'English', 'zh-Hans-CN': '简体中文', 'zh-Hant-HK': '繁體中文' },
      },
    },
    run(world, { locale }) {
      world.phone.properties = { ...world.phone.properties, locale };
      restartApp(world, 'The language was changed');
    },
  }),

  action({
    name: 'setNetwork',
    title: 'Network',
    group,
    fields: {
      state: {
        value: ({ phone }) => (phone.online ? 'good' : 'none'),
        choices: { good: 'Online', none: 'Offline' },
      },
    },
    run({ phone }, { state }) {
      phone.online = state === 'good';
    },
  }),

  action({
    name: 'setPace',
    title: 'Speed',
    group,
    fields: {
      pace: {
        value: (world) => pace(world).name,
        choices: { usual: 'Normal', slow: 'Slow', atOnce: 'Instant' },
      },
    },
    run(world, { pace: name }) {
      pace(world).name = name as PaceName;
    },
  }),

  action({
    name: 'showApp',
    title: 'App',
    group,
    fields: {
      state: {
        value: ({ phone }) => phone.appState,
        choices: { active: 'Foreground', background: 'Background' },
      },
    },
    run({ phone }, { state }) {
      phone.appState = state === 'background' ? 'background' : 'active';
    },
  }),

  action({
    name: 'pressBack',
    title: 'Press the back key',
    group,
    run: ({ phone }) => phone.emit('BackKey', 'press'),
  }),

  // The next two actions have no group: the panel runs them when the user taps a notification or an SMS.
  action({
    name: 'takeCode',
    title: 'Use the code that the keyboard suggests',
    fields: { code: { value: '' } },
    run: ({ phone }, { code }) => phone.emit('Keyboard', 'code', code),
  }),

  action({
    name: 'tapNotification',
    title: 'Tap a notification',
    // The notification's payload, as JSON.
    fields: { notice: { value: '{}' } },
    run(world, { notice }) {
      if (!world.phone.tapNotification(notice)) {
        restartApp(world, 'A notification starts the app');
      }
    },
  }),
];
