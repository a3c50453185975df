/*
 * Starts the services from the command line and the environment, prints where they can be reached,
 * and stops them on a signal.
 */
import { parseArgs } from 'node:util';
import { startServices } from './plumbing/start';

/**
 * `--port` goes before `PORT`, and that before 4000. An unknown option throws here, outside the
 * `try` below.
 */
const { values } = parseArgs({
  options: {
    port: { type: 'string', default: process.env.PORT ?? '4000' },
    state: { type: 'string', default: '.state' },
    dev: { type: 'boolean', default: false },
    'dev-build': { type: 'boolean', default: false },
    verbose: { type: 'boolean', default: false },
  },
});

try {
  const { address, stop } = await startServices({
    port: Number(values.port),
    state: values.state,
    community: process.env.COMMUNITY !== 'off',
    development: values.dev,
    page: values['dev-build'] ? '.cache/dev-build' : 'dist',
    verbose: values.verbose,
  });
  console.log(`Norvan runs at ${address}`);
  console.log(`A second player: ${address.replace('localhost', 'player2.localhost')}`);
  console.log(`Mailed codes: ${address}/dev/mailbox`);
  if (values.dev || values['dev-build']) console.log(`Development index: ${address}/dev/`);
  for (const signal of ['SIGINT', 'SIGTERM'] as const) {
    // `once` removes the handler after its first call, so a repeated signal of the same kind no
    // longer waits for `stop`.
    process.once(signal, () => void stop().then(() => process.exit(0)));
  }
} catch (error) {
  // `await` can reject with a system error, whose `code` tells a taken port from other failures.
  const { code, message } = error as { code?: string; message: string };
  console.error(
    code === 'EADDRINUSE' ? `Port ${values.port} is taken: choose another with --port or PORT.` : message,
  );
  process.exit(1);
}
