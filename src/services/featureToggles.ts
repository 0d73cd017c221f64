export * from './featureToggles/cache';
export * from './featureToggles/defaults';
export * from './featureToggles/resolution';
export * from './featureToggles/rules';
