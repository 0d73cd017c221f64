export * from './discoverModules/config';
export * from './discoverModules/list';
export * from './discoverModules/preferences';
export * from './discoverModules/visibility';
