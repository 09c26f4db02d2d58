import { type ReactNode, useState } from 'react'
import { sayFailedProof } from '@/data/auth/authMessages'
import { getCaptchaToken } from '@/data/auth/captcha'
import { confirmIdentity, type IdentityProof } from '@/data/auth/confirmIdentity'
import { useTranslation } from '@/i18n'
import { Notice, ServerDialog } from '@/shared/components'
import { useAccountAction } from '../hooks/useAccountAction'
import { ProofFields } from './ProofFields'

interface ProofDialogProps {
  title: string
  description?: ReactNode
  /** Names what happens, such as "Change password". */
  action: string
  isDestructive?: boolean
  /** Somebody typed something that would be lost; passwords aside. */
  isChanged?: boolean
  width?: number
  /** What else is to be filled in, above the password. */
  children?: ReactNode
  /** What is missing or wrong in it; the form is not sent then. */
  check?: () => string | null
  /** Runs once the person has shown who they are. "stay" keeps the dialog, since another step follows in it. */
  onProven: (proof: IdentityProof) => Promise<unknown>
  onClose: () => void
}

/** Asks for the password, and the second factor, before something that changes how the account is entered. */
export function ProofDialog({ check, onProven, children, onClose, ...dialog }: ProofDialogProps) {
  const { t } = useTranslation()
  const [password, setPassword] = useState('')
  const [code, setCode] = useState('')
  const { isBusy, error, setError, run } = useAccountAction()

  const submit = async () => {
    const problem =
      check?.() ??
      (password ? null : t('account.proof.passwordMissing', 'Enter your current password as well.'))
    if (problem) return setError(problem)
    let next: unknown
    const isDone = await run(async () => {
      const proof = { password, code: code.replace(/\D/g, ''), captchaToken: await getCaptchaToken() }
      await confirmIdentity(proof)
      next = await onProven(proof)
    }, sayFailedProof)
    if (!isDone)
      setCode('') // Each code works once.
    else if (next !== 'stay') onClose()
  }

  return (
    <ServerDialog {...dialog} isBusy={isBusy} onClose={onClose} onSubmit={submit}>
      {error && <Notice tone="error">{error}</Notice>}
      {children}
      <ProofFields password={password} onPassword={setPassword} code={code} onCode={setCode} />
    </ServerDialog>
  )
}
