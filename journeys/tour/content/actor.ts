/*
 * Binds the world's calls to one account, so that content code can act as several users side by
 * side.
 */
import type { CloudWorld, TestAccount } from '../../../cloud/controls/client';

export type Actor = ReturnType<typeof actorOf>;

/** A user who calls the services from a separate device. */
export function actorOf(world: CloudWorld, account: TestAccount) {
  // These functions close over `account` and don't use `this`, so callers may destructure them.
  return {
    world,
    account,
    id: account.profileId,
    get: <Reply>(path: string) => world.callAs<Reply>(account, 'GET', path),
    post: <Reply>(path: string, body: object = {}) => world.callAs<Reply>(account, 'POST', path, body),
    put: (path: string, body: object) => world.callAs(account, 'PUT', path, body),
    patch: (path: string, body: object) => world.callAs(account, 'PATCH', path, body),
  };
}
