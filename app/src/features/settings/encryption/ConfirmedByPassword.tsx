import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { PasswordField } from '@/shared/components/PasswordField'
import { SecretDialog } from './SecretDialog'

interface ConfirmedByPasswordProps {
  title: string
  description: string
  action: string
  isDestructive?: boolean
  work: (password: string) => Promise<unknown>
  onClose: () => void
}

/** A dialog for work that needs the encryption password and nothing else. */
export function ConfirmedByPassword({ work, ...dialog }: ConfirmedByPasswordProps) {
  const { t } = useTranslation()
  const [password, setPassword] = useState('')
  return (
    <SecretDialog
      {...dialog}
      wrong={t('encryption.wrongPassword', 'This is not your encryption password.')}
      check={() => (password ? null : t('encryption.passwordMissing', 'Enter your encryption password.'))}
      work={() => work(password)}
    >
      <PasswordField
        autoFocus
        label={t('encryption.password', 'Encryption password')}
        value={password}
        onChange={setPassword}
      />
    </SecretDialog>
  )
}
