import { Log_W } from '@orsel/foundation/log/Log';
import { Component, type ReactNode } from 'react';

interface ErrorBoundaryProps {
  name: string;
  fallback: (retry: () => void) => ReactNode;
  children: ReactNode;
}

export class ErrorBoundary extends Component<ErrorBoundaryProps, { hasFailed: boolean }> {
  override state = { hasFailed: false };

  static getDerivedStateFromError() {
    return { hasFailed: true };
  }

  override componentDidCatch(error: unknown) {
    Log_W(`${this.props.name} could not be rendered`, error);
  }

  private readonly retry = () => this.setState({ hasFailed: false });

  override render() {
    const { fallback, children } = this.props;
    return this.state.hasFailed ? fallback(this.retry) : children;
  }
}
