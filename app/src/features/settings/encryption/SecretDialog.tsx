import { type ReactNode, useState } from 'react'
import { DataKeyInUseError, WrongSecretError } from '@/data/encryption'
import { type Translate, useTranslation } from '@/i18n'
import { Notice, ServerDialog } from '@/shared/components'
import { reportWarn } from '@/shared/services/logger'

const shortest = 8

export const passwordProblem = (t: Translate, password: string): string | null =>
  password.length < shortest ? t('encryption.tooShort', 'Take a password with 8 characters or more.') : null

function explain(t: Translate, error: unknown, wrong: string): string {
  if (error instanceof WrongSecretError) return wrong
  if (error instanceof DataKeyInUseError)
    return t('encryption.inUse', 'Another device has just set a password. Unlock with that one.')
  return t('encryption.failed', 'The server did not answer. Nothing was changed. Try again.')
}

interface SecretDialogProps {
  title: string
  description?: ReactNode
  action: string
  isDestructive?: boolean
  /** Said when the password or recovery key is another one. */
  wrong?: string
  children?: ReactNode
  /** Stands left of the buttons. */
  summary?: ReactNode
  /** What is missing or wrong; the form is not sent then. */
  check: () => string | null
  work: () => Promise<unknown>
  onClose: () => void
}

/** A form with passwords. What it does takes a moment, on purpose: each guess would cost as much. */
export function SecretDialog({
  title,
  description,
  action,
  isDestructive,
  wrong = '',
  children,
  summary,
  check,
  work,
  onClose,
}: SecretDialogProps) {
  const { t } = useTranslation()
  const [isBusy, setIsBusy] = useState(false)
  const [error, setError] = useState<string | null>(null)

  async function submit() {
    const problem = check()
    setError(problem)
    if (problem || isBusy) return
    setIsBusy(true)
    try {
      await work()
      onClose()
    } catch (failure) {
      if (!(failure instanceof WrongSecretError))
        reportWarn({ message: 'The encryption was not changed', error: failure, source: 'SecretDialog' })
      setError(explain(t, failure, wrong))
      setIsBusy(false)
    }
  }

  return (
    <ServerDialog
      title={title}
      description={description}
      action={action}
      isDestructive={isDestructive}
      isBusy={isBusy}
      summary={summary}
      onSubmit={submit}
      onClose={onClose}
    >
      {error && <Notice tone="error">{error}</Notice>}
      {children}
    </ServerDialog>
  )
}
