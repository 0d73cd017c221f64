/** Fetches the sign-in page's module. The start-up calls this early for users who are signed out. */
export const fetchSignInPage = () => import('./signIn/AuthPage');
