import type { PhoneCall, PhoneMessage } from '@platform/simulated/protocol';
import type { WebSocket } from 'ws';
import type { World } from '../world/World';
import { callModule } from './callModule';

/** Connects an app that has started to the simulated phone. */
export function connectApp(world: World, socket: WebSocket) {
  const send = (message: PhoneMessage) => socket.send(JSON.stringify(message));
  send({ phone: world.phone.handleAppStart() });
  // `connect` returns the function that disconnects the app.
  socket.on('close', world.phone.connect(send));
  world.onEnd(() => socket.close());
  socket.on('message', (text) => {
    let call: PhoneCall;
    try {
      call = JSON.parse(String(text));
    } catch {
      socket.close(1007, 'This is no JSON.');
      return;
    }
    callModule(world, call).then(send);
  });
}
