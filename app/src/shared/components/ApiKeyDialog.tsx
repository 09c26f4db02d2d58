/*
 * Asks for an API key and a password and hands both to the caller's `save`, which answers with an
 * identity or a fault. A draft holds and checks the two inputs, and its own `save` turns the
 * outcome into a message. A fault, returned or thrown, stands in a notice above the fields;
 * success shows a toast with the identity.
 */
import { type ReactNode, useState } from 'react'
import { useTranslation } from '@/i18n'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { showToast } from '@/shared/services/showToast'
import { FormDialog } from './FormDialog'
import { Notice } from './Notice'
import { PasswordField } from './PasswordField'

interface Tried {
  /** Who is connected now. */
  identity?: string
  /** What speaks against the key. */
  fault?: string
}

interface ApiKeyDialogProps {
  /** Whose key it is. */
  service: string
  passwordLabel: string
  /** Says what the password is for. */
  passwordText: ReactNode
  /** Tries the key before it keeps it. */
  save: (apiKey: string, password: string) => Promise<Tried>
  onClose: () => void
  /** Stands above the fields. */
  children?: ReactNode
}

/** The key that is kept already has another password. */
const isWrongPassword = ({ message }: Error) =>
  message === 'Invalid password' || message.startsWith('Password verification failed')

export function ApiKeyDialog({
  service,
  passwordLabel,
  passwordText,
  save,
  onClose,
  children,
}: ApiKeyDialogProps) {
  const { t } = useTranslation()
  const [fault, setFault] = useState('')
  const form = useDraft(
    { apiKey: '', password: '' },
    {
      name: null,
      // A filled field yields false, which stands for no complaint. The key is judged without its
      // outer blanks, so "  " is refused, while a password of one blank passes, as it is taken
      // exactly as typed.
      check: ({ apiKey, password }) => ({
        apiKey: !apiKey.trim() && t('billing.services.needsKey', 'Enter the key.'),
        password: !password && t('billing.services.needsPassword', 'Enter a password.'),
      }),
      async save(_, { apiKey, password }) {
        // Takes away the notice of the last attempt, so that it doesn't stand beside the new one
        // while that runs.
        setFault('')
        // A rejection becomes a `Tried` with a fault, so thrown and returned failures share the
        // path below. Only the error's message tells a wrong password from other failures, so the
        // texts in `isWrongPassword` have to match what `save` throws.
        const { identity = '', fault } = await save(apiKey.trim(), password).catch(
          (error: Error): Tried => ({
            fault: isWrongPassword(error)
              ? t(
                  'billing.services.otherPassword',
                  'The key that is kept has another password. Enter that one, or remove the key first.',
                )
              : t('billing.services.notKept', 'The key could not be kept on this device.'),
          }),
        )
        if (fault) {
          setFault(fault)
          return false
        }
        showToast({
          type: 'success',
          message: t('billing.services.connected', 'Connected: {name}', { name: identity }),
        })
      },
    },
  )
  // The dialog gets the form without `hasFailed`; the notice below tells what went wrong.
  const { hasFailed: _, ...shown } = form
  return (
    <FormDialog
      form={shown}
      title={t('billing.services.keyOf', 'Key of {service}', { service })}
      action={t('billing.services.connect', 'Connect')}
      onClose={onClose}
    >
      {fault && <Notice tone="error">{fault}</Notice>}
      {children}
      <PasswordField kind="new" label={t('billing.services.key', 'API key')} {...form.field('apiKey')} />
      <PasswordField label={passwordLabel} {...form.field('password')} />
      <p className="muted">{passwordText}</p>
    </FormDialog>
  )
}
