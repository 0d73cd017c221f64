import type { ReactNode } from 'react';
import { matchRoutes, Navigate, type RouteObject, useRoutes } from 'react-router';
import { DiscoverModuleAccess } from './guards/DiscoverModuleAccess';
import { FeatureToggleAccess } from './guards/FeatureToggleAccess';
import { RequireAuth } from './guards/RequireAuth';
import { RequireProfile } from './guards/RequireProfile';
import { type AppRoute, layoutRoutes, type Redirect, routes } from './routes';
import { AppLayout } from './shell/AppLayout';
import { PageName } from './shell/PageName';
import { RouteFrame } from './shell/RouteFrame';
import { UnknownAddress } from './shell/UnknownAddress';

const withName = (name: AppRoute['name'], page: ReactNode): ReactNode => (
  <>
    <PageName id={name} />
    {page}
  </>
);

/** The page inside its frame and its guards. The sign-in guard is the outermost. */
function pageElement({ name, page: Page, frame, needsProfile, toggle, module, isOpen }: AppRoute): ReactNode {
  let element: ReactNode = <Page />;
  if (frame) element = <RouteFrame {...frame}>{element}</RouteFrame>;
  element = withName(name, element);
  if (needsProfile) element = <RequireProfile>{element}</RequireProfile>;
  if (toggle) {
    element = (
      <FeatureToggleAccess moduleKey={toggle.key} redirectTo={toggle.redirectTo}>
        {element}
      </FeatureToggleAccess>
    );
  }
  if (module) element = <DiscoverModuleAccess moduleKey={module}>{element}</DiscoverModuleAccess>;
  return isOpen ? element : <RequireAuth>{element}</RequireAuth>;
}

const toRouteObject = (route: AppRoute | Redirect): RouteObject =>
  'redirectTo' in route
    ? { path: route.path, element: <Navigate to={route.redirectTo} replace /> }
    : { path: route.path, element: pageElement(route), handle: route.name };

const routeObjects: RouteObject[] = [
  ...routes.map(toRouteObject),
  { element: <AppLayout />, children: layoutRoutes.map(toRouteObject) },
  { path: '*', element: withName('unknown', <UnknownAddress />), handle: 'unknown' },
];

/** The name of the path's page, also while it is loading or a guard holds it back. A redirect has none. */
export const pageNameOf = (pathname: string): AppRoute['name'] | undefined =>
  matchRoutes(routeObjects, pathname)?.at(-1)?.route.handle;

export const AppRoutes = (): ReactNode => useRoutes(routeObjects);
