import { orselAccountCalls } from '@orsel/cloud/api/orselAccountCalls';
import { createTokenForNewFile } from '../../net/uploads';
import { handleCalls } from '../CallHandlers';

export const errorLog = handleCalls(orselAccountCalls, {
  GET_NET_TIME_STAMP: ({ world }) => world.clock.now(),

  GET_UPLOAD_LOG_OSS_TOKEN(request) {
    const { fileName, stmp, chkval } = request.fields;
    request.requireCheckValue(chkval, fileName, stmp);
    return createTokenForNewFile(request.world, 'logs', fileName);
  },

  SUBMIT_UPLOAD_LOG_INFO(request) {
    const { deviceId, deviceInfo, stmp, url, env, chkval } = request.fields;
    request.requireCheckValue(chkval, deviceId, deviceInfo, stmp, url, env);
    request.world.events.add({
      kind: 'world',
      title: 'The platform received an error log',
      url,
    });
  },
});
