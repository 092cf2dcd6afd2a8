import TcpSocket from 'react-native-tcp-socket';

jest.mock('react-native-tcp-socket', () => ({ createConnection: jest.fn() }));

test('the phone tells why a connection ended as an error, and once', () => {
  const handlers: Record<string, (told?: string) => void> = {};
  jest.mocked(TcpSocket.createConnection as () => unknown).mockReturnValue({
    on: (event: string, handler: () => void) => Object.assign(handlers, { [event]: handler }),
  });
  const phone: typeof import('./tcp') = jest.requireActual('./tcp.ts');
  const onClose = jest.fn();
  const address = { host: '192.168.43.1', port: 36501, timeout: 5000 };
  phone.connectTcp(address, { onOpen: jest.fn(), onData: jest.fn(), onClose });

  // The library gives its text, though its types promise an error.
  handlers.error?.('No route to host');
  handlers.close?.();
  expect(onClose.mock.calls).toEqual([[new Error('No route to host')]]);
});
