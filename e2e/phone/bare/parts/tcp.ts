import { facility, reactModule } from '../NativeModuleMock';
import { findConnectionFault } from '../network';

interface Options {
  connectTimeout?: number;
}

/**
 * Mocks react-native-tcp-socket (android/…/TcpSocketClient.java). On Android, a bug in the package hides read
 * errors. So the app notices a lost connection only when it writes.
 */
export const tcpSockets = reactModule('TcpSockets', (phone) => {
  const { world, os, emit } = phone;
  const tcp = facility(phone, 'Tcp');
  const addresses = new Map<number, string>();
  const isLost = (id: number) => findConnectionFault(world, addresses.get(id) ?? '') !== undefined;
  const emitConnectionError = (id: number) =>
    emit('error', { id, error: 'Software caused connection abort' });

  tcp.addListener('open', ({ id }) => emit('connect', { id, connection: {} }));
  tcp.addListener('data', ({ id, bytes }) => {
    if (!isLost(id)) {
      emit('data', { id, data: Buffer.from(bytes).toString('base64') });
    } else if (os === 'ios') {
      emitConnectionError(id);
    }
  });
  tcp.addListener('close', ({ id, reason }) => {
    if (reason) {
      emit('error', { id, error: reason });
    }
    emit('close', { id, hadError: reason !== undefined });
  });

  return {
    connect(id: number, host: string, port: number, { connectTimeout = 0 }: Options) {
      addresses.set(id, `${host}:${port}`);
      tcp.connect(id, { host, port, timeout: connectTimeout });
    },
    write(id: number, base64: string, msgId: number) {
      if (isLost(id)) {
        emitConnectionError(id);
      } else {
        tcp.send(id, [...Buffer.from(base64, 'base64')]);
        emit('written', { id, msgId });
      }
    },
    end: (id: number) => tcp.close(id),
    destroy: (id: number) => tcp.close(id),
  };
});
