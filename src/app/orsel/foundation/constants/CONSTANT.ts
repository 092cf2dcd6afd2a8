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
 * Codes and names, most of which are shared with the clouds, the devices, the push service and the web pages.
 * Keep strings as strings: "01" is not 1. To use only one topic, import its file.
 *
 * The simulator imports these files too, so they must not import the platform layer.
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
