import { useEffect, useState } from 'react'
import { readStoredSession } from '@/data/auth'
import { isAuthenticator, isPasskey } from '@/data/auth/secondFactor'
import { useTranslation } from '@/i18n'
import { TextField } from '@/shared/components'
import { PasswordField } from '@/shared/components/PasswordField'

interface ProofFieldsProps {
  password: string
  onPassword: (password: string) => void
  code: string
  onCode: (code: string) => void
}

/** The password, and a code for people who have an authenticator. */
export function ProofFields({ password, onPassword, code, onCode }: ProofFieldsProps) {
  const { t } = useTranslation()
  const [factors, setFactors] = useState({ hasCode: false, hasPasskey: false })
  useEffect(() => {
    void readStoredSession().then((session) => {
      const all = (session?.user.factors ?? []).filter(({ status }) => status === 'verified')
      setFactors({ hasCode: all.some(isAuthenticator), hasPasskey: all.some(isPasskey) })
    })
  }, [])
  return (
    <>
      <PasswordField
        label={t('account.password.current', 'Current password')}
        value={password}
        onChange={onPassword}
      />
      {factors.hasCode && (
        <TextField
          label={t('account.proof.code', 'Code of your authenticator')}
          hint={factors.hasPasskey && t('account.proof.orPasskey', 'Leave it empty to use your passkey.')}
          inputMode="numeric"
          autoComplete="one-time-code"
          maxLength={7}
          value={code}
          onChange={onCode}
        />
      )}
    </>
  )
}
