import { buildWhenStale } from './localBuild';

await buildWhenStale();
await import('../cloud/main');
