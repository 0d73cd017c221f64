/** Points, prices and the refusals of paid actions. */
export * from './membership/account';
export * from './membership/errors';
export * from './membership/hooks';
export * from './membership/prices';
