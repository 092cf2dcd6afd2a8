import { PortTakenError, startSimulator } from './server';

const help = `Starts the simulated world for the app.

  --port NUMBER   where it listens on localhost (8090)
  --app ADDRESS   where the app itself runs (http://localhost:8081)`;

function option(name: string, defaultValue: string): string {
  const index = process.argv.indexOf(name);
  return index < 0 ? defaultValue : (process.argv[index + 1] ?? '');
}

async function main() {
  if (process.argv.includes('--help')) {
    console.log(help);
    return;
  }
  const port = Number(option('--port', '8090'));
  const simulator = await startSimulator({
    port,
    app: option('--app', 'http://localhost:8081'),
    pace: 'usual',
  });
  console.log(`The simulator is running at ${simulator.origin}`);
  for (const signal of ['SIGINT', 'SIGTERM'] as const) {
    process.once(signal, () => simulator.close().then(() => process.exit()));
  }
}

main().catch((error: unknown) => {
  const advice = error instanceof PortTakenError ? 'Choose another with --port NUMBER.' : '';
  console.error(`${error instanceof Error ? error.message : error} ${advice}`);
  process.exit(1);
});
