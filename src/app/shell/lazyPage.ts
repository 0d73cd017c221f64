import type { ComponentType } from 'react';
import { type ComponentModule, lazyComponent } from '@/lib/react/lazyComponent';
import { announceArrival } from './pageArrivals';

/** A page whose module is fetched when it is first shown. */
export const lazyPage = <Props extends object = object>(load: ComponentModule<Props>): ComponentType<Props> =>
  lazyComponent(async () => {
    const module = await load();
    // Announced later, so that React gets the module first.
    setTimeout(announceArrival);
    return module;
  });
