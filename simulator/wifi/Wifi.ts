import type { Site } from '../net/Site';

export interface WifiNetwork {
  readonly ssid: string;
  /** Empty for an open network. */
  readonly password: string;
  /** dBm at the door. */
  readonly rssi: number;
  channel: number;
  /** A device's own network leads nowhere but to the device. */
  readonly device?: DeviceNetwork;
}

export interface DeviceNetwork {
  /** What answers there over HTTP, if anything. */
  readonly site?: Site;
  /** Gives the port on this machine that stands for "host:port" on the network. */
  resolvePort?(address: string): Promise<number> | undefined;
}

/** The Wi-Fi networks around, and the one that the phone has joined. */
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
  private readonly followers: (() => void)[] = [];

  get all(): readonly WifiNetwork[] {
    return this.networks;
  }

  /** Without the networks of devices. */
  get regularNetworks(): readonly WifiNetwork[] {
    return this.networks.filter(({ device }) => !device);
  }

  /** The latest first. */
  get deviceNetworks(): readonly WifiNetwork[] {
    return this.networks.filter(({ device }) => device).reverse();
  }

  /** Gives back the function that switches the network off. */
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

  /** Back to the network at home. */
  leave() {
    this.joined = this.home;
  }

  /** The router at home looks for a channel with less traffic. */
  changeHomeChannel(channel: number) {
    this.home.channel = channel;
    for (const follow of this.followers) {
      follow();
    }
  }

  onHomeChannelChange(follow: () => void) {
    this.followers.push(follow);
  }
}
