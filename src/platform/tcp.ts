import TcpSocket from 'react-native-tcp-socket';
import type { TcpAddress, TcpConnection, TcpListener } from './tcp.types';

export function connectTcp(
  { host, port, timeout }: TcpAddress,
  listener: TcpListener,
): TcpConnection {
  let ended = false;
  const end = (reason?: Error) => {
    if (!ended) {
      ended = true;
      listener.onClose(reason);
    }
  };
  const options = { host, port, connectTimeout: timeout };
  const socket = TcpSocket.createConnection(options, () => listener.onOpen());
  // Text comes only where an encoding was set.
  socket.on('data', (data) => typeof data !== 'string' && listener.onData(data));
  // The library's types promise an Error, but what comes is its text.
  socket.on('error', (reason: unknown) => end(new Error(String(reason))));
  socket.on('close', () => end());
  return {
    send: (bytes) => {
      socket.write(bytes);
    },
    close: () => {
      socket.destroy();
    },
  };
}
