import TcpSocket from 'react-native-tcp-socket';

jest.mock('react-native-tcp-socket', () => ({ createConnection: jest.fn() }));

test('reports the reason for a lost connection once, as an error', () => {
  const handlers: Record<string, (reason?: string) => void> = {};
  jest.mocked(TcpSocket.createConnection as () => unknown).mockReturnValue({
    on: (event: string, handler: () => void) => Object.assign(handlers, { [event]: handler }),
  });
  // Without the extension, tests get `tcp.web.ts`.
  const phoneTcp: typeof import('./tcp') = jest.requireActual('./tcp.ts');
  const onClose = jest.fn();
  const address = { host: '192.168.43.1', port: 36501, timeout: 5000 };
  phoneTcp.connectTcp(address, { onOpen: jest.fn(), onData: jest.fn(), onClose });

  // The package passes a string, although its types declare an `Error`.
  handlers.error?.('No route to host');
  handlers.close?.();
  expect(onClose.mock.calls).toEqual([[new Error('No route to host')]]);
});
