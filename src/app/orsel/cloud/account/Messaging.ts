import { Config } from '@orsel/foundation/session/Config';
import type { MqttInfo } from '@orsel/foundation/session/MqttInfo';
import { onNextSignOut } from '@orsel/foundation/session/signOutCallbacks';
import { OrselAPI } from '../api/OrselAPI';

/** The MQTT connection, through which the app manages sanitizers remotely. */
export interface MessagingService {
  init(): void;
  connect(info: MqttInfo): void;
  disconnect(): void;
}

/** Connects the app to the MQTT broker as the signed-in user, and disconnects it. */
export class Messaging {
  private pendingLogout?: ReturnType<typeof setTimeout>;
  private lastAttemptId = 0;

  /** Resolves before the connection is open. */
  async login(service: MessagingService): Promise<true> {
    const attemptId = this.cancelPending();
    // After a sign-out, a pending login must not connect any more.
    onNextSignOut(this.cancelPending);
    const { data: info } = await OrselAPI.GET_MQTT_LOGIN_INFO();
    if (attemptId === this.lastAttemptId) {
      Config.getInstance().setMqttInfo(info);
      service.init();
      service.connect(info);
    }
    return true;
  }

  logout(service: MessagingService, delay: number): Promise<true> {
    this.cancelPending();
    return new Promise((resolve) => {
      this.pendingLogout = setTimeout(() => {
        service.disconnect();
        resolve(true);
      }, delay);
    });
  }

  /** Cancels a pending login or logout. Returns an ID for the next login. */
  private readonly cancelPending = (): number => {
    clearTimeout(this.pendingLogout);
    this.lastAttemptId += 1;
    return this.lastAttemptId;
  };
}
