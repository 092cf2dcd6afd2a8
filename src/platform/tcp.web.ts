import { simulatedFacility } from './simulated/facilities';
import type { TcpAddress, TcpConnection, TcpListener } from './tcp.types';

const phone = simulatedFacility('Tcp');
let lastId = 0;

export function connectTcp(address: TcpAddress, listener: TcpListener): TcpConnection {
  lastId += 1;
  const id = lastId;
  const subscriptions = [
    phone.addListener('open', (opened) => {
      if (opened.id === id) {
        listener.onOpen();
      }
    }),
    phone.addListener('data', (data) => {
      if (data.id === id) {
        listener.onData(Uint8Array.from(data.bytes));
      }
    }),
    phone.addListener('close', (closed) => {
      if (closed.id === id) {
        handleClose(closed.reason);
      }
    }),
  ];
  const handleClose = (reason?: string) => {
    for (const unsubscribe of subscriptions.splice(0)) {
      unsubscribe();
    }
    listener.onClose(reason === undefined ? undefined : new Error(reason));
  };
  phone.connect(id, address);

  return {
    send(bytes) {
      phone.send(id, [...bytes]);
    },
    close() {
      phone.close(id);
    },
  };
}
