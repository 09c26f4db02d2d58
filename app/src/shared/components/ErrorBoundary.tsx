import { Component, type ErrorInfo, type ReactNode } from 'react'
import type { Translate } from '@/i18n'
import { reportError } from '@/shared/services/logger'

interface ErrorBoundaryProps {
  /** For fallbacks that are made from the error. */
  t?: Translate
  fallback: ReactNode | ((error: Error) => ReactNode)
  /** A new value tries the children again. */
  resetKey?: string
  children: ReactNode
}

/**
 * Shows the fallback in place of children that fail to render; the rest of the page goes on. What could not load without
 * a network is tried again when that is back.
 */
export class ErrorBoundary extends Component<ErrorBoundaryProps, { error: Error | null }> {
  state: { error: Error | null } = { error: null }

  static getDerivedStateFromError(error: unknown) {
    return { error: error instanceof Error ? error : new Error(String(error)) }
  }

  private readonly tryAgain = () => {
    if (this.state.error) this.setState({ error: null })
  }

  componentDidMount() {
    window.addEventListener('online', this.tryAgain)
  }

  componentWillUnmount() {
    window.removeEventListener('online', this.tryAgain)
  }

  componentDidUpdate({ resetKey }: ErrorBoundaryProps) {
    if (this.state.error && resetKey !== this.props.resetKey) this.setState({ error: null })
  }

  componentDidCatch(error: Error, { componentStack }: ErrorInfo) {
    reportError({
      message: 'A part of the page failed to render',
      error,
      context: componentStack ?? null,
      source: 'ErrorBoundary',
    })
  }

  render() {
    const { error } = this.state
    const { fallback, children } = this.props
    if (!error) return children
    return typeof fallback === 'function' ? fallback(error) : fallback
  }
}
