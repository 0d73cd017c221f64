import { useWorkspaceState } from '../store/useWorkspace';

export function PageError() {
  const error = useWorkspaceState((state) => state.pageError);
  return error ? (
    <p className="error-box" role="alert">
      {error}
    </p>
  ) : null;
}
