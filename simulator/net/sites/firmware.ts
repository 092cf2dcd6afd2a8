import { findRelease, firmwareBaseUrl } from '../../cloud/firmwareReleases';
import { site, textResponse } from '../Site';

export const firmware = site([firmwareBaseUrl], {
  answer({ world, url }) {
    const release = findRelease(world, url.href);
    return release ? { status: 200, body: release.archive } : textResponse(404, 'NoSuchKey');
  },
});
