import { type AddressInfo, createServer, type Server, type Socket } from 'node:net';
import { PeripheralBleConstant as ble } from '@orsel/lockchannel/PeripheralBleConstant';
import { hotspotNamePrefix, lockModels } from '../../sample/lockModels';
import { pace } from '../../world/Pace';
import { concatFields, u16 } from './fields';
import { handleLockCommand } from './handleLockCommand';
import type { Lock } from './Lock';
import type { LockLink } from './LockLink';

const address = '192.168.43.1:36501';
const startMarker = Buffer.of(0xa5, 0x5a);
const HEADER_LENGTH = 6;
/** Gives the phone time to receive `BLE_P_CMD_CLOSE_SOCKET_NOTI` before the hotspot closes. */
const CLOSE_DELAY_MS = 200;

export const hasHotspot = ({ model }: Lock) =>
  lockModels.some((one) => one.model === model && one.addMethod === 'TLKeyboardSoftAP');

/** The lock's own Wi-Fi network. One phone can connect to it over TCP. */
export class Hotspot {
  channel = 6;
  private moveCount = 0;
  private close: () => void;
  private port: Promise<number> | undefined;

  constructor(private readonly lock: Lock) {
    this.close = this.open();
    lock.world.wifi.onHomeChannelChange(() => this.matchChannel());
  }

  /**
   * Moves the hotspot to the channel of the home network, because the lock has only one radio. The hotspot
   * closes while the lock joins the network, and then opens under a new name. Returns false if the hotspot
   * stays open.
   */
  matchChannel(
    network = this.lock.network,
    joinDurationMs = pace(this.lock.world).timeFor('joining'),
  ): boolean {
    const { world, settings } = this.lock;
    if (!network || !settings.wifi || network.channel === this.channel) {
      return false;
    }
    this.channel = network.channel;
    this.lock.send(ble.BLE_P_CMD_CLOSE_SOCKET_NOTI);
    world.clock.schedule(CLOSE_DELAY_MS, () => {
      this.lock.closeConnection();
      this.close();
    });
    world.clock.schedule(CLOSE_DELAY_MS + joinDurationMs, () => {
      // Another move may have opened a hotspot in the meantime.
      this.close();
      this.moveCount += 1;
      this.close = this.open();
    });
    return true;
  }

  /** Returns a function that closes the hotspot. */
  private open() {
    const { world, model, serial } = this.lock;
    const name = `${hotspotNamePrefix(model)}${serial.slice(-4)}_AP`;
    return world.wifi.addNetwork({
      ssid: this.moveCount === 0 ? name : `${name}_${this.moveCount}`,
      password: '',
      rssi: -40,
      channel: this.channel,
      device: {
        findLocalPort: (requestedAddress) => {
          if (requestedAddress !== address) {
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
    await new Promise<void>((resolve) => server.listen(0, 'localhost', resolve));
    return portOf(server);
  }

  private serve(socket: Socket) {
    const link: LockLink = {
      send: (command, payload) =>
        socket.write(concatFields(startMarker, u16(command), u16(payload.length), payload)),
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
      if (!canBeginFrame(received)) {
        this.lock.world.events.add({
          kind: 'trouble',
          title: 'The lock has received invalid data',
        });
        socket.destroy();
      }
    });
    socket.on('error', () => socket.destroy());
    socket.on('close', () => this.lock.disconnect(link));
  }
}

const portOf = (server: Server) => (server.address() as AddressInfo).port;

/** Also true if only a part of the marker has been received, or nothing. */
const canBeginFrame = (received: Buffer) =>
  startMarker.subarray(0, received.length).equals(received.subarray(0, startMarker.length));

/** Returns the length of the first frame, or undefined if it is incomplete. */
function frameLength(received: Buffer): number | undefined {
  if (received.length < HEADER_LENGTH || !canBeginFrame(received)) {
    return undefined;
  }
  const length = HEADER_LENGTH + received.readUInt16LE(4);
  return length <= received.length ? length : undefined;
}
