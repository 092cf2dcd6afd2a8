import { activityIcons } from './activityIcons';
import { alarms } from './alarms';
import { connections } from './connections';
import { deviceProfile } from './deviceProfile';
import { featuresProfile } from './featuresProfile';
import { formats } from './formats';
import { identity } from './identity';
import { locks } from './locks';
import { notifications } from './notifications';
import { payment } from './payment';
import { records } from './records';
import { remoteOperations } from './remoteOperations';
import { themes } from './themes';
import { uiProfile } from './uiProfile';
import { webPages } from './webPages';

/**
 * The codes and words on which the app agrees with the clouds, the devices, the push service and
 * the web pages. Their types matter: what travels as a text is a text here ("01"), what travels as
 * a number is a number. Whoever needs one topic can import that file alone.
 *
 * Read by the simulated world too, so nothing here may import the platform layer.
 */
export const CONSTANT = {
  ...identity,
  ...formats,
  ...locks,
  ...connections,
  ...records,
  ...alarms,
  ...activityIcons,
  ...remoteOperations,
  ...notifications,
  ...deviceProfile,
  ...featuresProfile,
  ...uiProfile,
  ...webPages,
  ...payment,
  ...themes,
} as const;
