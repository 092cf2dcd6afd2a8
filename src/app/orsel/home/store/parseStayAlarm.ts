import { Log_W } from '@orsel/foundation/log/Log';

/**
 * Parses the `data` of a notification about a person lingering at the door of a General lock. The format is
 * `deviceId||alarmType||alarmUrl||triggerTime`.
 */
export function parseStayAlarm(data = '') {
  const fields = data.split('||');
  const [deviceId = '', alarmType = '', alarmUrl, triggerTime] = fields;
  if (fields.length !== 4) {
    Log_W('The alarm in a notification cannot be read');
    return undefined;
  }
  return {
    deviceId,
    alarmType: Number.parseInt(alarmType, 10),
    alarmUrl,
    triggerTime: Number(triggerTime),
  };
}
