import { useState } from 'react'
import { unlockAi } from '@/core/ai'
import { useTranslation } from '@/i18n'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { FormDialog } from '../FormDialog'
import { Notice } from '../Notice'
import { PasswordField } from '../PasswordField'

interface UnlockAiDialogProps {
  onUnlocked?: (() => void) | undefined
  onClose: () => void
}

/** Asks for the password that opens the AI's key, once for as long as the page is open. */
export function UnlockAiDialog({ onUnlocked, onClose }: UnlockAiDialogProps) {
  const { t } = useTranslation()
  const [fault, setFault] = useState('')
  const form = useDraft(
    { password: '' },
    {
      name: null,
      check: ({ password }) => ({
        password: !password && t('billing.services.needsPassword', 'Enter a password.'),
      }),
      async save(_, { password }) {
        setFault('')
        try {
          if (await unlockAi(password)) return void onUnlocked?.()
          setFault(t('ai.unlock.noKey', 'No key is kept here. Enter one in the settings.'))
        } catch {
          setFault(t('ai.unlock.wrong', 'This password does not open the key.'))
        }
        return false
      },
    },
  )
  const { hasFailed: _, ...shown } = form
  return (
    <FormDialog
      form={shown}
      title={t('ai.unlock.title', 'Unlock AI')}
      action={t('ai.unlock.action', 'Unlock')}
      onClose={onClose}
    >
      {fault && <Notice tone="error">{fault}</Notice>}
      <PasswordField
        label={t('ai.unlock.password', 'Password of your account')}
        {...form.field('password')}
      />
      <p className="muted">
        {t('ai.unlock.text', 'It opens your key until this page is closed, and is kept nowhere.')}
      </p>
    </FormDialog>
  )
}
