import { requireTool } from './steps';

/** A build for real services: its settings come from the environment or an .env file. */
await requireTool('vite', ['build', ...process.argv.slice(2)]);
