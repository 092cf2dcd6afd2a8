import { BleConstant } from '@orsel/sanitizer/logic/BleConstant';
import { createRelease, releases } from '../../cloud/firmwareReleases';
import { packFirmware } from '../../devices/sanitizer/firmwarePackage';
import type { Sanitizer, SanitizerFaults } from '../../devices/sanitizer/Sanitizer';
import { sanitizerRegistry } from '../../devices/sanitizer/SanitizerRegistry';
import type { World } from '../../world/World';
import { actionOn } from '../Action';
import { sanitizerLabel } from '../sanitizerLabel';

const group = 'Air sanitizer';
const { DAN_JI, DI_ZUO, R_M3_Ultra, XIAN_KONG } = BleConstant.DEVICE_ACCESSORY_TYPE;
const currentSanitizer = (world: World) => sanitizerRegistry(world).current;

const faultModes: Readonly<Record<string, SanitizerFaults>> = {
  silent: { silent: true },
  slow: { delay: 4000 },
  refuses: { refusesNextCommand: true },
  breaks: { commandsUntilDisconnect: 0 },
  breaksLater: { commandsUntilDisconnect: 40 },
};

const batteries = {
  charging: { isCharging: true, battery: 80 },
  full: { isCharging: false, battery: 80 },
  low: { isCharging: false, battery: 30 },
};
type Battery = keyof typeof batteries;

/** In bytes. The transfer takes more than 40 commands, so that `breaksLater` interrupts it. */
const FIRMWARE_SIZE = 40_000;

function publishFirmware({ world, row, firmware, firmwareReceiver }: Sanitizer, kind: string) {
  const [major, minor, build] = firmware;
  const next = [major, minor, build + 1] as const;
  firmwareReceiver.needsIntermediate = kind === 'intermediate';
  const archive = packFirmware(next, FIRMWARE_SIZE, firmwareReceiver.needsIntermediate);
  const release = createRelease(row.deviceModel ?? '', next, archive);
  const hash = kind === 'damaged' ? '0'.repeat(32) : release.hash;
  releases(world).set(row.deviceModel ?? '', { ...release, hash });
  const title = `Firmware ${next.join('.')} is available for the ${row.deviceModel} sanitizer`;
  world.events.add({ kind: 'world', title });
}

export const sanitizerActions = [
  actionOn(currentSanitizer, {
    name: 'lookAtSanitizer',
    title: 'Sanitizer',
    group,
    fields: {
      sanitizer: {
        value: ({ serial }) => serial,
        choices: ({ world }) =>
          Object.fromEntries(
            sanitizerRegistry(world).all.map((sanitizer) => [
              sanitizer.serial,
              sanitizerLabel(sanitizer),
            ]),
          ),
      },
    },
    run({ world }, { sanitizer }) {
      const registry = sanitizerRegistry(world);
      registry.current = registry.findBySerial(sanitizer);
    },
  }),

  actionOn(currentSanitizer, {
    name: 'setSanitizerPower',
    title: 'Power',
    group,
    fields: {
      power: { value: ({ isOn }) => (isOn ? 'on' : 'off'), choices: { on: 'On', off: 'Off' } },
    },
    run: (sanitizer, { power }) => sanitizer.switchPower(power === 'on'),
  }),

  actionOn(currentSanitizer, {
    name: 'spoilAir',
    title: 'Pollute the air',
    group,
    run: ({ air }) => air.pollute(),
  }),

  actionOn(currentSanitizer, {
    name: 'placeSanitizer',
    title: 'Accessory',
    group,
    fields: {
      place: {
        value: ({ accessory }) => String(accessory.kind),
        choices: {
          [DAN_JI]: 'None',
          [DI_ZUO]: 'Table base',
          [R_M3_Ultra]: 'Ultra base',
          [XIAN_KONG]: 'Car controller',
        },
      },
    },
    run(sanitizer, { place }) {
      sanitizer.accessory.kind = Number(place);
      sanitizer.notifyChange();
    },
  }),

  actionOn(currentSanitizer, {
    name: 'setSanitizerNetwork',
    title: 'Wi-Fi',
    group,
    fields: {
      network: {
        value: ({ accessory }) => (accessory.network ? 'home' : 'none'),
        choices: { home: 'Connected', none: 'Off' },
      },
    },
    run(sanitizer, { network }) {
      const { accessory, world } = sanitizer;
      accessory.network = network === 'home' ? world.wifi.joined : undefined;
      sanitizer.notifyChange();
    },
  }),

  actionOn(currentSanitizer, {
    name: 'placePhone',
    title: 'Phone',
    group,
    fields: {
      place: {
        value: ({ isInRange }) => (isInRange ? 'near' : 'away'),
        choices: { near: 'In range', away: 'Away' },
      },
    },
    run(sanitizer, { place }) {
      sanitizer.isInRange = place === 'near';
      if (!sanitizer.isInRange) {
        sanitizer.closeConnection();
      }
    },
  }),

  actionOn(currentSanitizer, {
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
      sanitizer.notifyChange();
    },
  }),

  actionOn(currentSanitizer, {
    name: 'chooseSanitizerMood',
    title: 'Behavior',
    group,
    fields: {
      mood: {
        value: ({ faults: currentFaults, accessory }) =>
          accessory.isUserLimitReached
            ? 'crowded'
            : (Object.keys(faultModes).find((mood) => faultModes[mood] === currentFaults) ??
              'well'),
        choices: {
          well: 'Normal',
          silent: "Doesn't respond",
          slow: 'Responds after 4 s',
          refuses: 'Rejects the next command',
          breaks: 'Disconnects',
          breaksLater: 'Disconnects after 40 commands',
          crowded: 'Too many remote users',
        },
      },
    },
    run(sanitizer, { mood }) {
      sanitizer.accessory.isUserLimitReached = mood === 'crowded';
      sanitizer.faults = faultModes[mood] ?? {};
    },
  }),

  actionOn(currentSanitizer, {
    name: 'offerSanitizerFirmware',
    title: 'New firmware',
    group,
    fields: {
      kind: {
        value: 'update',
        choices: { update: 'Normal', intermediate: 'In two steps', damaged: 'Corrupt' },
      },
    },
    run: (sanitizer, { kind }) => publishFirmware(sanitizer, kind),
  }),
];
