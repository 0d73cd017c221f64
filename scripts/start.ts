import { serve } from '../cloud/main';
import { buildWhenStale } from './localBuild';

await serve(buildWhenStale());
