import { useRef, useState } from 'react'
import type { ErrorCode } from '@/shared/services/errorCodes'
import { reportError } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'

/** Runs one thing at a time that takes a while: it can be cancelled, and a failure is said aloud. */
export function useLongTask(source: string) {
  const controller = useRef<AbortController>(null)
  const [isRunning, setIsRunning] = useState(false)

  /** Runs the work. Answers nothing when it was cancelled or has failed. */
  async function run<T>(
    task: (signal: AbortSignal) => Promise<T>,
    failure: string | ((error: unknown) => string),
    code?: ErrorCode,
  ): Promise<T | undefined> {
    controller.current = new AbortController()
    const { signal } = controller.current
    setIsRunning(true)
    try {
      const result = await task(signal)
      return signal.aborted ? undefined : result
    } catch (error) {
      if (signal.aborted) return undefined
      const message = typeof failure === 'string' ? failure : failure(error)
      reportError({ message, error, source })
      showToast({ type: 'error', message, duration: 8000, ...(code && { code }) })
      return undefined
    } finally {
      setIsRunning(false)
    }
  }
  return { isRunning, run, cancel: () => controller.current?.abort() }
}
