import type { Seed } from './seed';

/** The discover modules' comment threads: the app writes into them and never makes them. */
export const seedModuleThreads: Seed = async (rows) => {
  await rows.query(
    `insert into comment_threads (thread_type, thread_key)
      select 'discover_module', 'm' || number from generate_series(1, 9) as number`,
  );
};
