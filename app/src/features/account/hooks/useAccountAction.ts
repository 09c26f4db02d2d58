import { useCallback, useRef, useState } from 'react'
import { mapAuthErrorMessage } from '@/data/auth/authMessages'
import { useTranslation } from '@/i18n'
import { reportWarn } from '@/shared/services/logger'

/** Something that the server has to do: whether it runs, what went wrong in words, and how to start it. */
export function useAccountAction() {
  const { t } = useTranslation()
  const [isBusy, setIsBusy] = useState(false)
  const [error, setError] = useState<string | null>(null)
  const isRunning = useRef(false)

  /** Runs the action, and answers whether it worked. A second press meanwhile does nothing. */
  const run = useCallback(
    async (work: () => Promise<unknown>, say = mapAuthErrorMessage): Promise<boolean> => {
      if (isRunning.current) return false
      isRunning.current = true
      setIsBusy(true)
      setError(null)
      try {
        await work()
        return true
      } catch (failure) {
        reportWarn({ message: 'An account action failed', error: failure, source: 'useAccountAction' })
        setError(say(failure, t))
        return false
      } finally {
        isRunning.current = false
        setIsBusy(false)
      }
    },
    [t],
  )
  return { isBusy, error, setError, run }
}
