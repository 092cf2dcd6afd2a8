import { readFile } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { settings } from '@orsel/foundation/settings';
import { ServiceError } from '../../ServiceError';
import { facility } from '../PhoneModule';
import { VideoCall } from '../VideoCall';

const videoFrame = join(__dirname, '../../media/door-visitor.jpg');

const muteTitles = {
  microphone: ['The microphone is on', 'The microphone is muted'],
  sound: ['The speaker is on', 'The speaker is muted'],
} as const;

/** The phone can only be in one call at a time. */
export const videoCalls = facility('VideoCalls', (world) => {
  let current: { readonly id: number; readonly call: VideoCall } | undefined;
  const logEvent = (title: string) => world.events.add({ kind: 'world', title });
  const end = () => {
    if (current) {
      current.call.end();
      current = undefined;
      logEvent('The phone has left the video call');
    }
  };
  const findCall = (id: number) => (current?.id === id ? current.call : undefined);
  world.phone.onAppStart(end);

  return {
    join(id, appId, channel) {
      if (current || appId !== settings.agoraAppId) {
        const title = current ? 'A second video call' : 'A video call with a wrong app ID';
        world.events.add({ kind: 'trouble', title });
        throw new ServiceError('ERROR_SYSTEM_ERROR', title);
      }
      const call = new VideoCall(world, channel, (event, picture) =>
        world.phone.emit('VideoCalls', 'news', { call: id, news: event, picture }),
      );
      current = { id, call };
      logEvent('The phone joins a video call');
    },
    mute(id, what, muted) {
      const call = findCall(id);
      // Ignores calls that change nothing: `isHeard` is the opposite of `muted`.
      if (call && call.isHeard[what] === muted) {
        call.isHeard[what] = !muted;
        logEvent(muteTitles[what][muted ? 1 : 0]);
      }
    },
    setVoicePitch(id, pitch) {
      if (findCall(id)) {
        logEvent(`Voice pitch: ${pitch}`);
      }
    },
    async takeSnapshot(id, _userId, filePath) {
      const { files } = world.phone;
      const canSave = findCall(id)?.hasPicture && files.exists(dirname(filePath));
      if (canSave) {
        files.write(filePath, await readFile(videoFrame));
      }
      const event = { type: 'snapshot', filePath: canSave ? filePath : undefined };
      world.phone.emit('VideoCalls', 'news', { call: id, news: event });
    },
    end(id) {
      if (findCall(id)) {
        end();
      }
    },
  };
});
