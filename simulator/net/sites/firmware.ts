import { releaseAt, shelf } from '../../cloud/firmwareReleases';
import { site, textAnswer } from '../Site';

/** New firmware, for sanitizers and for the phones that bring it to them. */
export const firmware = site([shelf], {
  answer({ world, address }) {
    const release = releaseAt(world, address.href);
    return release ? { status: 200, body: release.archive } : textAnswer(404, 'NoSuchKey');
  },
});
