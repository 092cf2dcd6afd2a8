import { Log_W } from '@orsel/foundation/log/Log';

/** An alarm of the General-lock cloud, as its notification tells it. */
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
