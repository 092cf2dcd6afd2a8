import { createServer } from 'node:net';

export function readPort(option, variable, defaultPort) {
  const index = process.argv.indexOf(option);
  const text = index < 0 ? process.env[variable] : process.argv[index + 1];
  if (text === undefined || text === '') {
    return defaultPort;
  }
  const port = Number(text);
  if (Number.isInteger(port) && port > 0 && port < 65536) {
    return port;
  }
  console.error(`"${text}" is not a port number.`);
  process.exit(1);
}

function canListen(port, host) {
  return new Promise((resolve) => {
    const probe = createServer();
    probe.once('error', () => resolve(false));
    probe.listen(port, host, () => probe.close(() => resolve(true)));
  });
}

/** The simulator listens on `localhost`, which can be ::1, but the bundler always on 127.0.0.1. */
export const isPortFree = async (port) =>
  (await canListen(port, 'localhost')) && (await canListen(port, '127.0.0.1'));
