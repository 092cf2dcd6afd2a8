import type { Site } from '../net/Site';

export interface WifiNetwork {
  readonly ssid: string;
  /** Empty for an open network. */
  readonly password: string;
  /** In dBm, measured at the lock. */
  readonly rssi: number;
  channel: number;
  /** Set if this is the hotspot of a device. A hotspot has no internet access. */
  readonly device?: HotspotDevice;
}

export interface HotspotDevice {
  /** The device's HTTP server. */
  readonly site?: Site;
  /**
   * Maps "host:port" on the hotspot to a port on this computer. Returns undefined if the device doesn't
   * listen there.
   */
  findLocalPort?(address: string): Promise<number> | undefined;
}

/** The Wi-Fi networks in range, and the one that the phone has joined. */
export class Wifi {
  readonly home: WifiNetwork = {
    ssid: 'Maple Street 12',
    password: 'maple-12',
    rssi: -50,
    channel: 6,
  };
  joined = this.home;
  private networks: readonly WifiNetwork[] = [
    this.home,
    { ssid: 'Corner Café', password: '', rssi: -65, channel: 6 },
    { ssid: '梧桐里', password: 'wutong-8', rssi: -66, channel: 11 },
    { ssid: 'Library', password: '', rssi: -80, channel: 1 },
  ];
  private readonly channelListeners: (() => void)[] = [];

  get all(): readonly WifiNetwork[] {
    return this.networks;
  }

  /** All networks except the hotspots of devices. */
  get regularNetworks(): readonly WifiNetwork[] {
    return this.networks.filter(({ device }) => !device);
  }

  /** The hotspots of devices, newest first. */
  get deviceNetworks(): readonly WifiNetwork[] {
    return this.networks.filter(({ device }) => device).reverse();
  }

  /** Returns a function that switches the network off. */
  addNetwork(network: WifiNetwork): () => void {
    this.networks = [...this.networks, network];
    return () => {
      this.networks = this.networks.filter((one) => one !== network);
      if (this.joined === network) {
        this.leave();
      }
    };
  }

  join(ssid: string, password: string): boolean {
    const network = this.networks.find((one) => one.ssid === ssid && one.password === password);
    if (network) {
      this.joined = network;
    }
    return network !== undefined;
  }

  leave() {
    this.joined = this.home;
  }

  changeHomeChannel(channel: number) {
    this.home.channel = channel;
    for (const listener of this.channelListeners) {
      listener();
    }
  }

  onHomeChannelChange(listener: () => void) {
    this.channelListeners.push(listener);
  }
}
