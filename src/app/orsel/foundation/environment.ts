import { device } from '@platform/device';
import { settings } from './settings';

/** A back end that the app can use. */
interface Environment {
  /** Number of the environment, sent with error logs. */
  readonly env: number;
  /** Base URL of all REST requests. */
  readonly postUrl: string;
  /** HTTP server of a lock, reachable on the lock's hotspot. */
  readonly configNetUrl: string;
  // Parameters with which the native module opens the key service (QEV)
  readonly qev_token_svc_url: string;
  readonly qev_url: string;
  readonly qev_key_url: string;
  readonly qevPath: string;
}

function environment(env: number, postUrl: string): Environment {
  return {
    env,
    postUrl,
    configNetUrl: 'http://192.168.4.1:80',
    qev_token_svc_url: settings.keyTokenServiceUrl,
    qev_url: settings.keyProtectionUrl,
    qev_key_url: settings.keyServiceUrl,
    // A getter, because `device.os` isn't known yet while modules load. On iOS, the key service needs no
    // path.
    get qevPath() {
      return device.os === 'android' ? '/qev' : '';
    },
  };
}

const environments = {
  online_a: environment(0, settings.platformUrl),
  online_b: environment(1, settings.secondOnlineUrl),
  test_c: environment(2, settings.testPlatformUrl),
  dev_d: environment(3, settings.devPlatformUrl),
};

/** The environment used by this build. */
export const configs = environments.online_a;
