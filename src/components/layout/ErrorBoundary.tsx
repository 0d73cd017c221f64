import { Component, type ErrorInfo, type ReactNode } from 'react';
import { ModuleFetchError } from '@/lib/react/lazyComponent';

export interface Crash {
  error: unknown;
  errorId: string;
  /** Renders the children again. */
  reset: () => void;
}

interface ErrorBoundaryProps {
  children: ReactNode;
  fallback: (crash: Crash) => ReactNode;
  /** Names the guarded area in the log. */
  label?: string;
  /** Changing it clears a caught error. */
  resetKey?: unknown;
}

interface ErrorBoundaryState {
  error: unknown;
  /** Empty while no error was caught. */
  errorId: string;
}

const NO_ERROR: ErrorBoundaryState = { error: null, errorId: '' };

const newErrorId = (): string => `${Date.now().toString(36)}-${Math.random().toString(36).slice(2, 8)}`;

export class ErrorBoundary extends Component<ErrorBoundaryProps, ErrorBoundaryState> {
  override state = NO_ERROR;

  reset = (): void => this.setState(NO_ERROR);

  static getDerivedStateFromError(error: unknown): ErrorBoundaryState {
    return { error, errorId: newErrorId() };
  }

  override componentDidCatch(error: unknown, { componentStack }: ErrorInfo): void {
    if (error instanceof ModuleFetchError) error.markShown();
    console.error(`[ErrorBoundary] ${this.props.label || 'component'} crashed:`, {
      error,
      componentStack,
      errorId: this.state.errorId,
    });
  }

  override componentDidUpdate(before: ErrorBoundaryProps, { errorId }: ErrorBoundaryState): void {
    // An error that appeared together with the new key belongs to it, and stays.
    if (errorId && this.state.errorId && before.resetKey !== this.props.resetKey) this.reset();
  }

  override render(): ReactNode {
    const { error, errorId } = this.state;
    return errorId ? this.props.fallback({ error, errorId, reset: this.reset }) : this.props.children;
  }
}
