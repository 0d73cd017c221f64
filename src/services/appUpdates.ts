/** Offers of a newer app or web bundle, and what it takes to trust and apply them. */
export * from './appUpdates/apply';
export * from './appUpdates/device';
export * from './appUpdates/offers';
export * from './appUpdates/publisherSignature';
export * from './appUpdates/request';
