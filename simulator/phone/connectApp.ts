import type { PhoneCall, PhoneMessage } from '@platform/simulated/protocol';
import type { WebSocket } from 'ws';
import type { World } from '../world/World';
import { callModule } from './callModule';

/** The app has started on the world's phone and speaks with it over this socket. */
export function connectApp(world: World, socket: WebSocket) {
  const say = (message: PhoneMessage) => socket.send(JSON.stringify(message));
  say({ phone: world.phone.handleAppStart() });
  socket.on('close', world.phone.connect(say));
  world.onEnd(() => socket.close());
  socket.on('message', (text) => {
    let call: PhoneCall;
    try {
      call = JSON.parse(String(text));
    } catch {
      socket.close(1007, 'This is no JSON.');
      return;
    }
    callModule(world, call).then(say);
  });
}
