import { Config } from '@orsel/foundation/session/Config';
import type { MqttInfo } from '@orsel/foundation/session/MqttInfo';
import { onSignOut } from '@orsel/foundation/session/signOutCallbacks';
import { OrselAPI } from '../api/OrselAPI';

/** The connection to the message broker, over which sanitizers are managed from afar. */
export interface MessagingService {
  init(): void;
  connect(info: MqttInfo): void;
  disconnect(): void;
}

/** Lets the signed-in user into the messaging service and out again. */
export class Messaging {
  private pendingLogout?: ReturnType<typeof setTimeout>;
  private attempts = 0;

  /** How the connection itself goes, the service tells. */
  async login(service: MessagingService): Promise<true> {
    const attempt = this.cancelPending();
    onSignOut(this.cancelPending);
    const { data: info } = await OrselAPI.GET_MQTT_LOGIN_INFO();
    // The screen that asked may have been closed meanwhile, or the user has signed out.
    if (attempt === this.attempts) {
      Config.getInstance().setMqttInfo(info);
      service.init();
      service.connect(info);
    }
    return true;
  }

  /** Resolves once it is done; never when a login comes first. */
  logout(service: MessagingService, delay: number): Promise<true> {
    this.cancelPending();
    return new Promise((resolve) => {
      this.pendingLogout = setTimeout(() => {
        service.disconnect();
        resolve(true);
      }, delay);
    });
  }

  private readonly cancelPending = (): number => {
    clearTimeout(this.pendingLogout);
    this.attempts += 1;
    return this.attempts;
  };
}
