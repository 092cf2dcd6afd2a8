import { Log_W } from '@orsel/foundation/log/Log';

/** Parses the notification data of a General lock: `deviceId||alarmType||alarmUrl||triggerTime`. */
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
