import {Component, type ReactNode} from 'react';

interface ErrorBoundaryProps {
  /** Stands in place of what failed; `tryAgain` draws that anew. */
  instead: (tryAgain: () => void) => ReactNode;
  children: ReactNode;
}

/** Keeps a part that fails from taking down what is around it. */
export class ErrorBoundary extends Component<ErrorBoundaryProps, {hasFailed: boolean}> {
  state = {hasFailed: false};

  static getDerivedStateFromError = () => ({hasFailed: true});

  tryAgain = () => this.setState({hasFailed: false});

  render() {
    return this.state.hasFailed ? this.props.instead(this.tryAgain) : this.props.children;
  }
}
