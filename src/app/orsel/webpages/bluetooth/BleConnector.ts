import { BleLink } from './BleLink';
import { refusal } from './BleRequestError';

/** Holds the phone's one connection. */
export class BleConnector {
  private link: BleLink | undefined;
  private opening: Promise<void> | undefined;

  constructor(private readonly onChange: (deviceId: string, connected: boolean) => void) {}

  /** Whoever asks while it is on its way, or once it stands, shares it. */
  connect(deviceId: string): Promise<void> {
    if (this.link?.deviceId !== deviceId || !this.opening) {
      // One that is replaced would stay open for good.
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
        this.forget(link);
        this.onChange(deviceId, false);
      });
    } catch (failure) {
      this.forget(link);
      throw failure;
    }
    this.onChange(deviceId, true);
  }

  async disconnect(): Promise<void> {
    const { link } = this;
    if (link?.isUp) {
      await link.close();
    } else {
      link?.abandon();
    }
    this.forget(link);
  }

  /** Without waiting for it. */
  abandon(): void {
    this.link?.abandon();
    this.link = undefined;
  }

  to(deviceId: unknown): BleLink {
    if (!this.link?.isUp || this.link.deviceId !== deviceId) {
      throw refusal('设备未连接');
    }
    return this.link;
  }

  /** By now there may be another. */
  private forget(link: BleLink | undefined) {
    if (this.link === link) {
      this.link = undefined;
    }
  }
}
