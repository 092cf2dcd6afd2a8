import { bluetooth } from '../../phone/Bluetooth';
import { android, ios } from '../../phone/kinds';
import type { World } from '../../world/World';
import { action } from '../Action';

function restart(world: World, title: string) {
  world.events.add({ kind: 'app', title, app: 'restart' });
}

export const phoneActions = [
  action({
    name: 'pressBack',
    title: 'Press the back key',
    group: 'Phone',
    run: ({ phone }) => phone.tell('BackKey', 'press'),
  }),

  action({
    name: 'showApp',
    title: 'The app is',
    group: 'Phone',
    fields: {
      state: {
        label: 'Place',
        value: ({ phone }) => phone.appState,
        choices: { active: 'In front', background: 'Behind others' },
      },
    },
    run({ phone }, { state }) {
      phone.appState = state === 'background' ? 'background' : 'active';
    },
  }),

  action({
    name: 'chooseLanguage',
    title: 'Language',
    group: 'Phone',
    fields: {
      locale: {
        label: 'Language',
        value: ({ phone }) => phone.facts.locale,
        choices: { 'en-US': 'English', 'zh-Hans-CN': '简体中文', 'zh-Hant-HK': '繁體中文' },
      },
    },
    run(world, { locale }) {
      world.phone.facts = { ...world.phone.facts, locale };
      restart(world, 'The phone speaks another language');
    },
  }),

  action({
    name: 'choosePhone',
    title: 'Kind of phone',
    group: 'Phone',
    fields: {
      kind: {
        label: 'Kind',
        value: ({ phone }) => phone.facts.os,
        choices: { android: 'Android', ios: 'iPhone' },
      },
    },
    run(world, { kind }) {
      const { locale } = world.phone.facts;
      world.phone.facts = { ...(kind === 'ios' ? ios : android), locale };
      restart(world, `The app now runs on an ${kind === 'ios' ? 'iPhone' : 'Android phone'}`);
    },
  }),

  action({
    name: 'loseKeys',
    title: 'Lose the keys in the phone',
    group: 'Phone',
    run(world) {
      world.phone.keys.lose();
      world.events.add({ kind: 'world', title: 'The phone has lost its keys' });
    },
  }),

  action({
    name: 'takeCode',
    title: 'Take the code that the keyboard offers',
    fields: { code: { label: 'Code', value: '' } },
    run: ({ phone }, { code }) => phone.tell('Keyboard', 'code', code),
  }),

  action({
    name: 'tapNotification',
    title: 'Tap a notification',
    fields: { notice: { label: 'What the app is told, as JSON', value: '{}' } },
    run(world, { notice }) {
      if (!world.phone.tapNotification(notice)) restart(world, 'A notification starts the app');
    },
  }),

  action({
    name: 'setBluetooth',
    title: 'Bluetooth',
    group: 'Phone',
    fields: {
      state: {
        label: 'Bluetooth',
        value(world) {
          const { exists, on } = bluetooth(world);
          return exists ? (on ? 'on' : 'off') : 'none';
        },
        choices: { on: 'On', off: 'Off', none: 'The phone has none' },
      },
    },
    run(world, { state }) {
      const radio = bluetooth(world);
      radio.exists = state !== 'none';
      radio.on = state === 'on';
    },
  }),

  action({
    name: 'guardKeys',
    title: 'Hardware that guards keys',
    group: 'Phone',
    fields: {
      present: {
        label: 'The phone has',
        value: ({ phone }) => (phone.keys.areGuarded ? 'yes' : 'no'),
        choices: { yes: 'Some', no: 'None' },
      },
    },
    run({ phone }, { present }) {
      phone.keys.areGuarded = present === 'yes';
    },
  }),

  action({
    name: 'joinNetwork',
    title: 'Join a network',
    group: 'Phone',
    fields: {
      name: { label: 'Name', value: ({ wifi }) => (wifi.devices[0] ?? wifi.joined).ssid },
      password: { label: 'Password', value: '' },
    },
    run(world, { name, password }) {
      const joined = world.wifi.join(name, password);
      const title = joined ? `The phone has joined ${name}` : `${name} does not let the phone in`;
      world.events.add({ kind: 'world', title });
      return joined;
    },
  }),
];
