import type { TestProject } from 'vitest/node';
import { LOCAL_SITE_DIR } from '../cloud/origin';
import { startCloud } from '../cloud/server';

declare module 'vitest' {
  export interface ProvidedContext {
    cloudPort: number;
  }
}

/** One set of local services for the whole run; tests keep apart by their own accounts and worlds. */
export default async function serveTests(project: TestProject): Promise<() => Promise<void>> {
  const cloud = await startCloud({ controls: true, siteDir: LOCAL_SITE_DIR });
  project.provide('cloudPort', cloud.port);
  return () => cloud.close();
}
