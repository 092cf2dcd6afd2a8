import { createServer } from 'node:net';

/** The number given as `--NAME 1234` or in the environment, else the usual one. */
export function chosenPort(option, variable, usual) {
  const at = process.argv.indexOf(option);
  const text = at < 0 ? process.env[variable] : process.argv[at + 1];
  if (text === undefined || text === '') {
    return usual;
  }
  const port = Number(text);
  if (Number.isInteger(port) && port > 0 && port < 65536) {
    return port;
  }
  console.error(`"${text}" is no port number.`);
  process.exit(1);
}

export function portIsFree(port) {
  return new Promise((resolve) => {
    const probe = createServer();
    probe.once('error', () => resolve(false));
    probe.listen(port, 'localhost', () => probe.close(() => resolve(true)));
  });
}
