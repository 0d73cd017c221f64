import type { TestProject } from 'vitest/node';
import { LOCAL_SITE_DIR } from '../cloud/origin';
import { startCloud } from '../cloud/server';

declare module 'vitest' {
  export interface ProvidedContext {
    cloudPort: number;
  }
}

/** Starts one set of local services for the whole test run; each test has its own accounts and world. */
export default async function serveTests(project: TestProject): Promise<() => Promise<void>> {
  const cloud = await startCloud({ controls: true, siteDir: LOCAL_SITE_DIR });
  project.provide('cloudPort', cloud.port);
  return () => cloud.close();
}
