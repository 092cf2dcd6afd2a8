import { settings } from '@orsel/foundation/settings';
import { answerCall } from '../../cloud/answerCall';
import { site } from '../Site';

const families = ['api', 'app', 'pay', 'update', 'sc', 'transcoder'];

export const backEnds = site(
  families.map((family) => `${settings.platformUrl}/${family}/`),
  { answer: answerCall },
);
