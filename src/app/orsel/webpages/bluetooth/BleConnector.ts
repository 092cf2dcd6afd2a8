import { BleLink } from './BleLink';
import { requestError } from './BleRequestError';

/** Manages the Bluetooth connection of the web pages. There is only one at a time. */
export class BleConnector {
  private link: BleLink | undefined;
  /** Result of opening `link`. Outdated once `link` is undefined. */
  private opening: Promise<void> | undefined;

  constructor(private readonly onChange: (deviceId: string, connected: boolean) => void) {}

  /** Calls for the same device share one connection. */
  connect(deviceId: string): Promise<void> {
    if (this.link?.deviceId !== deviceId || !this.opening) {
      this.link?.abandon();
      this.link = new BleLink(deviceId);
      this.opening = this.open(this.link);
    }
    return this.opening;
  }

  private async open(link: BleLink) {
    const { deviceId } = link;
    try {
      await link.open(() => {
        this.clearLink(link);
        this.onChange(deviceId, false);
      });
    } catch (error) {
      this.clearLink(link);
      throw error;
    }
    this.onChange(deviceId, true);
  }

  async disconnect(): Promise<void> {
    const { link } = this;
    if (link?.isConnected) {
      await link.close();
    } else {
      link?.abandon();
    }
    this.clearLink(link);
  }

  /** Disconnects without waiting for the result. */
  abandon(): void {
    this.link?.abandon();
    this.link = undefined;
  }

  requireLink(deviceId: unknown): BleLink {
    if (!this.link?.isConnected || this.link.deviceId !== deviceId) {
      throw requestError('设备未连接');
    }
    return this.link;
  }

  private clearLink(link: BleLink | undefined) {
    if (this.link === link) {
      this.link = undefined;
    }
  }
}
