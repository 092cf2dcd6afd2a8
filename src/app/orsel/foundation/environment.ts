import { device } from '@platform/device';
import { settings } from './settings';

/** A back end and the key service that goes with it. */
interface Environment {
  /** Its number, told with an error-log report. */
  readonly env: number;
  /** What every REST path is put behind. */
  readonly postUrl: string;
  /** The HTTP service of a lock on the lock's own Wi-Fi network. */
  readonly configNetUrl: string;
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
    // A getter, because the phone is not known yet while modules load.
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

/** The environment that this build talks to. */
export const configs = environments.online_a;
