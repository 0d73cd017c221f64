import { requireTool } from './steps';

/** Builds the app for real services, with settings from the environment or an .env file. */
await requireTool('vite', ['build', ...process.argv.slice(2)]);
