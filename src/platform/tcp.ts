import TcpSocket from 'react-native-tcp-socket';
import type { TcpAddress, TcpConnection, TcpListener } from './tcp.types';

export function connectTcp(
  { host, port, timeout }: TcpAddress,
  listener: TcpListener,
): TcpConnection {
  let isClosed = false;
  const handleClose = (reason?: Error) => {
    if (!isClosed) {
      isClosed = true;
      listener.onClose(reason);
    }
  };
  const options = { host, port, connectTimeout: timeout };
  const socket = TcpSocket.createConnection(options, () => listener.onOpen());
  // `data` is a string only if an encoding is set.
  socket.on('data', (data) => typeof data !== 'string' && listener.onData(data));
  // The package passes a string, although its types declare an `Error`.
  socket.on('error', (reason: unknown) => handleClose(new Error(String(reason))));
  socket.on('close', () => handleClose());
  return {
    send: (bytes) => {
      socket.write(bytes);
    },
    close: () => {
      socket.destroy();
    },
  };
}
