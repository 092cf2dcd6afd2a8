import { type AddressInfo, createServer, type Server, type Socket } from 'node:net';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { hotspotNamePrefix, lockModels } from '../../sample/lockModels';
import { pace } from '../../world/Pace';
import { concatFields, u16 } from './fields';
import { handleLockCommand } from './handleLockCommand';
import type { Lock } from './Lock';
import type { LockLink } from './LockLink';

const address = '192.168.43.1:36501';
const start = Buffer.of(0xa5, 0x5a);
const HEADER_LENGTH = 6;
/** Milliseconds in which the phone hears that the network is about to end. */
const CLOSE_DELAY_MS = 200;

export const hasHotspot = ({ model }: Lock) =>
  lockModels.some((one) => one.model === model && one.addMethod === 'TLKeyboardSoftAP');

/** The lock's own Wi-Fi network, on which it listens for one phone. */
export class Hotspot {
  channel = 6;
  private moves = 0;
  private close: () => void;
  private port: Promise<number> | undefined;

  constructor(private readonly lock: Lock) {
    this.close = this.open();
    lock.world.wifi.onHomeChannelChange(() => this.matchChannel());
  }

  /**
   * One radio serves both networks. Where the one that the lock uses has another channel, its own ends,
   * and begins anew there under another name once the lock has joined. Tells whether it does.
   */
  matchChannel(
    network = this.lock.network,
    joining = pace(this.lock.world).timeFor('joining'),
  ): boolean {
    const { world, settings } = this.lock;
    if (!network || !settings.wifi || network.channel === this.channel) {
      return false;
    }
    this.channel = network.channel;
    this.lock.say(ble.BLE_P_CMD_CLOSE_SOCKET_NOTI);
    world.clock.schedule(CLOSE_DELAY_MS, () => {
      this.lock.closeConnection();
      this.close();
    });
    world.clock.schedule(CLOSE_DELAY_MS + joining, () => {
      // It may have moved again meanwhile.
      this.close();
      this.moves += 1;
      this.close = this.open();
    });
    return true;
  }

  private open() {
    const { world, model, serial } = this.lock;
    const name = `${hotspotNamePrefix(model)}${serial.slice(-4)}_AP`;
    return world.wifi.addNetwork({
      ssid: this.moves === 0 ? name : `${name}_${this.moves}`,
      password: '',
      rssi: -40,
      channel: this.channel,
      device: {
        resolvePort: (asked) => {
          if (asked !== address) {
            return undefined;
          }
          this.port ??= this.listen();
          return this.port;
        },
      },
    });
  }

  private async listen(): Promise<number> {
    const server = createServer((socket) => this.serve(socket));
    this.lock.world.onEnd(() => server.close());
    await new Promise<void>((ready) => server.listen(0, 'localhost', ready));
    return portOf(server);
  }

  private serve(socket: Socket) {
    const link: LockLink = {
      send: (command, payload) =>
        socket.write(concatFields(start, u16(command), u16(payload.length), payload)),
      close: (broken) => (broken ? socket.resetAndDestroy() : socket.end()),
    };
    this.lock.connect(link);
    let received = Buffer.alloc(0);
    socket.on('data', (bytes) => {
      received = Buffer.concat([received, bytes]);
      for (let length = frameLength(received); length; length = frameLength(received)) {
        handleLockCommand(
          this.lock,
          received.readUInt16LE(2),
          received.subarray(HEADER_LENGTH, length),
        );
        received = received.subarray(length);
      }
      if (!beginsFrame(received)) {
        this.lock.world.events.add({ kind: 'trouble', title: 'The lock is sent no frames' });
        socket.destroy();
      }
    });
    socket.on('error', () => socket.destroy());
    socket.on('close', () => this.lock.disconnect(link));
  }
}

const portOf = (server: Server) => (server.address() as AddressInfo).port;

/** As far as the bytes go. */
const beginsFrame = (received: Buffer) =>
  start.subarray(0, received.length).equals(received.subarray(0, start.length));

/** Of the first frame, once it is there as a whole. */
function frameLength(received: Buffer): number | undefined {
  if (received.length < HEADER_LENGTH || !beginsFrame(received)) {
    return undefined;
  }
  const length = HEADER_LENGTH + received.readUInt16LE(4);
  return length <= received.length ? length : undefined;
}
