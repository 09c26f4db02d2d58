import { useTranslation } from '@/i18n'
import { TextField } from '@/shared/components'

interface EmailFieldProps {
  value: string
  onChange: (email: string) => void
  readOnly?: boolean
}

/** The address of an account, as password managers look for it. */
export function EmailField(props: EmailFieldProps) {
  const { t } = useTranslation()
  return (
    <TextField
      label={t('account.email', 'Email')}
      type="email"
      autoComplete="username"
      autoCapitalize="none"
      {...props}
    />
  )
}
