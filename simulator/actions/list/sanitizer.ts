import { BleConstant } from '@orsel/sanitizer/logic/BleConstant';
import { release, releases } from '../../cloud/firmwareReleases';
import { packFirmware } from '../../devices/sanitizer/firmwarePackage';
import type { Sanitizer, SanitizerTricks } from '../../devices/sanitizer/Sanitizer';
import { sanitizersAround } from '../../devices/sanitizer/SanitizerRegistry';
import type { World } from '../../world/World';
import { actionOn } from '../Action';
import { nameOfSanitizer } from '../sanitizerLabel';

const group = 'Air sanitizer';
const { DAN_JI, DI_ZUO, R_M3_Ultra, XIAN_KONG } = BleConstant.DEVICE_ACCESSORY_TYPE;
const atHand = (world: World) => sanitizersAround(world).atHand;

const tricks: Readonly<Record<string, SanitizerTricks>> = {
  silent: { silent: true },
  slow: { delay: 4000 },
  refuses: { refuses: true },
  breaks: { breaksAt: 0 },
  breaksLater: { breaksAt: 40 },
};

const batteries = {
  charging: { isCharging: true, battery: 80 },
  full: { isCharging: false, battery: 80 },
  low: { isCharging: false, battery: 30 },
};
type Battery = keyof typeof batteries;

/** Bytes of the new firmware: some hundred pieces. */
const FIRMWARE = 40_000;

function publish({ world, row, firmware, intake }: Sanitizer, kind: string) {
  const [major, minor, build] = firmware;
  const next = [major, minor, build + 1] as const;
  intake.needsIntermediate = kind === 'intermediate';
  const archive = packFirmware(next, FIRMWARE, intake.needsIntermediate);
  const made = release(row.deviceModel ?? '', next, archive);
  const hash = kind === 'damaged' ? '0'.repeat(32) : made.hash;
  releases(world).set(row.deviceModel ?? '', { ...made, hash });
  const title = `There is firmware ${next.join('.')} for the ${row.deviceModel} sanitizer`;
  world.events.add({ kind: 'world', title });
}

export const sanitizerActions = [
  actionOn(atHand, {
    name: 'lookAtSanitizer',
    title: 'You look at',
    group,
    fields: {
      sanitizer: {
        value: ({ serial }) => serial,
        choices: ({ world }) =>
          Object.fromEntries(
            sanitizersAround(world).all.map((one) => [one.serial, nameOfSanitizer(one)]),
          ),
      },
    },
    run({ world }, { sanitizer }) {
      const around = sanitizersAround(world);
      around.atHand = around.ofSerial(sanitizer);
    },
  }),

  actionOn(atHand, {
    name: 'setSanitizerPower',
    title: 'Power key',
    group,
    fields: {
      power: { value: ({ isOn }) => (isOn ? 'on' : 'off'), choices: { on: 'On', off: 'Off' } },
    },
    run: (sanitizer, { power }) => sanitizer.switchPower(power === 'on'),
  }),

  actionOn(atHand, {
    name: 'spoilAir',
    title: 'Somebody cooks',
    group,
    run: ({ air }) => air.spoil(),
  }),

  actionOn(atHand, {
    name: 'placeSanitizer',
    title: 'It sits in',
    group,
    fields: {
      place: {
        value: ({ accessory }) => String(accessory.kind),
        choices: {
          [DAN_JI]: 'Nothing',
          [DI_ZUO]: 'Table base',
          [R_M3_Ultra]: 'Ultra base',
          [XIAN_KONG]: 'Car controller',
        },
      },
    },
    run(sanitizer, { place }) {
      sanitizer.accessory.kind = Number(place);
      sanitizer.changed();
    },
  }),

  actionOn(atHand, {
    name: 'setSanitizerNetwork',
    title: 'Network of its base',
    group,
    fields: {
      network: {
        value: ({ accessory }) => (accessory.network ? 'home' : 'none'),
        choices: { home: 'Joined', none: 'None' },
      },
    },
    run(sanitizer, { network }) {
      const { accessory, world } = sanitizer;
      accessory.network = network === 'home' ? world.wifi.joined : undefined;
      sanitizer.changed();
    },
  }),

  actionOn(atHand, {
    name: 'placePhone',
    title: 'The phone is',
    group,
    fields: {
      place: {
        value: ({ isNear }) => (isNear ? 'near' : 'away'),
        choices: { near: 'Near it', away: 'Far away' },
      },
    },
    run(sanitizer, { place }) {
      sanitizer.isNear = place === 'near';
      if (!sanitizer.isNear) {
        sanitizer.hangUp();
      }
    },
  }),

  actionOn(atHand, {
    name: 'setSanitizerBattery',
    title: 'Battery',
    group,
    fields: {
      battery: {
        value({ isCharging, battery }) {
          return isCharging ? 'charging' : battery < 50 ? 'low' : 'full';
        },
        choices: { charging: 'Charging', full: '80%', low: '30%' },
      },
    },
    run(sanitizer, { battery }) {
      Object.assign(sanitizer, batteries[battery as Battery]);
      sanitizer.changed();
    },
  }),

  actionOn(atHand, {
    name: 'chooseSanitizerMood',
    title: 'Behaviour',
    group,
    fields: {
      mood: {
        value: ({ tricks: present, accessory }) =>
          accessory.isCrowded
            ? 'crowded'
            : (Object.keys(tricks).find((mood) => tricks[mood] === present) ?? 'well'),
        choices: {
          well: 'As it should',
          silent: 'Answers nothing',
          slow: 'Answers after 4 s',
          refuses: 'Refuses the next command',
          breaks: 'Breaks the link',
          breaksLater: 'Breaks it after 40 commands',
          crowded: 'Others manage it from afar',
        },
      },
    },
    run(sanitizer, { mood }) {
      sanitizer.accessory.isCrowded = mood === 'crowded';
      sanitizer.tricks = tricks[mood] ?? {};
    },
  }),

  actionOn(atHand, {
    name: 'offerSanitizerFirmware',
    title: 'New firmware',
    group,
    fields: {
      kind: {
        value: 'update',
        choices: { update: 'Usual', intermediate: 'In two steps', damaged: 'Damaged' },
      },
    },
    run: (sanitizer, { kind }) => publish(sanitizer, kind),
  }),
];
