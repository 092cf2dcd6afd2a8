import { settings } from '@orsel/foundation/settings';
import { handleCloudRequest } from '../../cloud/handleCloudRequest';
import { site } from '../Site';

const basePaths = ['api', 'app', 'pay', 'update', 'sc', 'transcoder'];

export const backEnds = site(
  basePaths.map((basePath) => `${settings.platformUrl}/${basePath}/`),
  { answer: handleCloudRequest },
);
