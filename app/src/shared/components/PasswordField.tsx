/*
 * Wraps a text field with a button at its end that switches the input between hidden and readable
 * text.
 */
import { Eye, EyeOff } from 'lucide-react'
import { type ComponentProps, useState } from 'react'
import { useTranslation } from '@/i18n'
import { TextField } from './TextField'

/**
 * These three are set below, after the caller's props, so they are left out here. autoCapitalize
 * and spellCheck stand before those props and can be overridden.
 */
type PasswordFieldProps = Omit<ComponentProps<typeof TextField>, 'type' | 'suffix' | 'autoComplete'> & {
  /** Tells password managers whether this is the account's password or a new one. */
  kind?: 'current' | 'new'
}

export function PasswordField({ kind = 'current', ...rest }: PasswordFieldProps) {
  const { t } = useTranslation()
  // Each field keeps its own state and starts hidden on every mount.
  const [isShown, setIsShown] = useState(false)
  // Names what the next press does, not the present state.
  const label = isShown
    ? t('account.password.hide', 'Hide password')
    : t('account.password.show', 'Show password')
  const Icon = isShown ? EyeOff : Eye
  return (
    <TextField
      autoCapitalize="none"
      spellCheck={false}
      {...rest}
      type={isShown ? 'text' : 'password'}
      autoComplete={kind === 'new' ? 'new-password' : 'current-password'}
      suffix={
        <button
          type="button"
          className="ui-field-button"
          aria-label={label}
          title={label}
          onClick={() => setIsShown(!isShown)}
        >
          <Icon />
        </button>
      }
    />
  )
}
