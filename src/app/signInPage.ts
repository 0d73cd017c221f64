/** Fetches the sign-in page's module; the start does so ahead for whoever is signed out. */
export const fetchSignInPage = () => import('./signIn/AuthPage');
