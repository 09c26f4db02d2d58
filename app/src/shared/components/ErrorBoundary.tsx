import { Component, type ErrorInfo, type ReactNode } from 'react'
import type { Translate } from '@/i18n'
import { reportError } from '@/shared/services/logger'
import { isServerThere } from '@/shared/utils/isServerThere'
import { isChunkFailure, isMissingOffline, isReplacedFor } from '@/shared/utils/lazyWithRetry'

const askAgainMs = 10_000

interface ErrorBoundaryProps {
  t?: Translate
  fallback: ReactNode | ((error: Error, errorInfo: ErrorInfo | null) => ReactNode)
  /** A new value tries the children again. */
  resetKey?: string
  children: ReactNode
}

interface ErrorBoundaryState {
  error: Error | null
  /** Which component failed: known a moment later. */
  errorInfo: ErrorInfo | null
  /** The whole page is about to load anew. */
  isReplaced?: boolean
}

/**
 * Shows the fallback in place of children that fail to render; the rest of the page goes on. What could not load without
 * a network is tried again when that is back.
 */
export class ErrorBoundary extends Component<ErrorBoundaryProps, ErrorBoundaryState> {
  state: ErrorBoundaryState = { error: null, errorInfo: null }

  static getDerivedStateFromError(error: unknown) {
    return {
      error: error instanceof Error ? error : new Error(String(error)),
      errorInfo: null,
      isReplaced: false,
    }
  }

  private asking: ReturnType<typeof setInterval> | undefined

  private readonly tryAgain = () => {
    clearInterval(this.asking)
    // Anything else would fail again, and what somebody writes about it in the fallback would be gone.
    if (isChunkFailure(this.state.error)) this.setState({ error: null })
  }

  componentDidMount() {
    window.addEventListener('online', this.tryAgain)
  }

  componentWillUnmount() {
    window.removeEventListener('online', this.tryAgain)
    clearInterval(this.asking)
  }

  componentDidUpdate({ resetKey }: ErrorBoundaryProps) {
    if (this.state.error && resetKey !== this.props.resetKey) this.setState({ error: null })
  }

  componentDidCatch(error: Error, errorInfo: ErrorInfo) {
    // The field or dialog that kept the page from a reload may have gone with what was shown before.
    this.setState({ errorInfo, isReplaced: isReplacedFor(error) })
    clearInterval(this.asking)
    // No event tells that a network which led nowhere leads to the server again.
    if (isMissingOffline(error) && navigator.onLine)
      this.asking = setInterval(
        () => void isServerThere().then((isThere) => isThere && this.tryAgain()),
        askAgainMs,
      )
    reportError({
      message: 'A part of the page failed to render',
      error,
      context: errorInfo.componentStack ?? null,
      source: 'ErrorBoundary',
    })
  }

  render() {
    const { error, errorInfo, isReplaced } = this.state
    const { fallback, children } = this.props
    if (!error) return children
    if (isReplaced) return null
    return typeof fallback === 'function' ? fallback(error, errorInfo) : fallback
  }
}
