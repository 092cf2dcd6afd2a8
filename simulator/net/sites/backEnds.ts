import { settings } from '@orsel/foundation/settings';
import { answerCall } from '../../cloud/answerCall';
import { site } from '../Site';

const basePaths = ['api', 'app', 'pay', 'update', 'sc', 'transcoder'];

export const backEnds = site(
  basePaths.map((basePath) => `${settings.platformUrl}/${basePath}/`),
  { answer: answerCall },
);
