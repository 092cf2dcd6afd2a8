import { connections } from '@orsel/foundation/constants/connections';
import { EventType } from '@orsel/foundation/constants/EventType';
import { AppEventBus } from '@orsel/foundation/events/AppEventBus';
import { Log } from '@orsel/foundation/log/Log';
import { isiOS } from '@orsel/foundation/screen/PlatformUtils';
import { connectTcp } from '@platform/tcp';
import type { TcpConnection } from '@platform/tcp.types';

const status = connections.TCP_SOCKET_CONNECT_STATUS;

/** Address of a lock on its own hotspot. */
const LOCK_ADDRESS = { host: '192.168.43.1', port: 36501 };

interface Link {
  readonly connection: TcpConnection;
  state: 'opening' | 'open' | 'closing';
}

/** TCP connection to a lock. Emits its status and the received bytes as events. */
export class TcpLink {
  private link?: Link;

  get isOpenOrOpening(): boolean {
    return this.link !== undefined && this.link.state !== 'closing';
  }

  get isOpen(): boolean {
    return this.link?.state === 'open';
  }

  connect(timeoutMs: number) {
    const current = this.link;
    if (current?.state === 'open') {
      // Reports the open connection like a new one: callers expect the event after `connect` has returned.
      setTimeout(
        () => this.runIfCurrent(current, () => this.isOpen && emitStatus(status.CONNECT_SUCCESS)),
        0,
      );
      return;
    }
    if (current?.state === 'opening') {
      return;
    }
    const link: Link = {
      state: 'opening',
      connection: connectTcp(
        { ...LOCK_ADDRESS, timeout: timeoutMs },
        {
          onOpen: () => this.runIfCurrent(link, () => this.handleOpen(link)),
          onData: (bytes) => this.runIfCurrent(link, () => emitData(bytes)),
          onClose: (reason) => this.runIfCurrent(link, () => this.handleClose(link, reason)),
        },
      ),
    };
    this.link = link;
  }

  send(bytes: Uint8Array) {
    if (!this.link || !this.isOpen) {
      throw new Error('The TCP connection is not open');
    }
    this.link.connection.send(bytes);
  }

  close() {
    const { link } = this;
    if (link?.state === 'opening') {
      // Prevents a disconnect event, as there was no connection yet.
      this.link = undefined;
    } else if (link) {
      link.state = 'closing';
    }
    link?.connection.close();
  }

  private runIfCurrent(link: Link, action: () => void) {
    if (this.link === link) {
      action();
    }
  }

  private handleOpen(link: Link) {
    link.state = 'open';
    emitStatus(status.CONNECT_SUCCESS);
  }

  private handleClose({ state }: Link, reason?: Error) {
    this.link = undefined;
    // A broken connection emits a failure here, and also a disconnect below.
    if (state === 'opening' || (state === 'open' && reason)) {
      // iOS reports this if the app has no Local Network permission.
      const noRoute = isiOS() && reason?.message.includes('No route to host');
      emitStatus(noRoute ? status.NO_ROUTE_TO_HOST : status.CONNECT_FAILURE);
    }
    // A listener may already have started a new connection.
    if (state !== 'opening' && !this.link) {
      emitStatus(status.DISCONNECT);
    }
  }
}

function emitData(bytes: Uint8Array) {
  AppEventBus.emit(EventType.EVENT_TYPE_ON_TCP_SOCKET_RECEIVE_MESSAGE, bytes);
}

function emitStatus(newStatus: number) {
  Log('TCP connection to the lock, status -> ', newStatus);
  AppEventBus.emit(EventType.EVENT_TYPE_ON_TCP_SOCKET_CONNECT_STATUS_CHANGED, newStatus);
}
