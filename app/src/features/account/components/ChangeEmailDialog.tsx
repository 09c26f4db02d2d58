/*
 * Asks for a new address together with a proof of who is asking, and has a link sent to that
 * address. The fields, the error and the busy state all live in `useChangeEmail`; this component
 * just wires them to the dialog.
 */
import { useTranslation } from '@/i18n'
import { Notice, ServerDialog, TextField } from '@/shared/components'
import { useAuthContext } from '@/shared/contexts/appContexts'
import { useChangeEmail } from '../hooks/useChangeEmail'
import { ProofFields } from './ProofFields'

export function ChangeEmailDialog({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation()
  const { actions } = useAuthContext().auth
  const form = useChangeEmail({ actions })
  // The address is trimmed for `isChanged`, so a field with nothing but spaces counts as
  // untouched. Password and code are held by the form hook here, which is why `ProofFields` is
  // used directly and not a `ProofDialog`.
  return (
    <ServerDialog
      title={t('account.changeEmail.title', 'Change email')}
      description={t(
        'account.changeEmail.text',
        'The new address counts once you open the link in the mail to it, where you are signed in.',
      )}
      action={t('account.changeEmail.action', 'Send the link')}
      isBusy={form.isChangingEmail}
      isChanged={form.newEmail.trim() !== ''}
      onClose={onClose}
      onSubmit={async () => {
        // A falsy result keeps the dialog open with what was typed, and `emailError` can then be
        // shown above the fields.
        if (await form.handleChange(t)) onClose()
      }}
    >
      {form.emailError && <Notice tone="error">{form.emailError}</Notice>}
      <TextField
        label={t('account.changeEmail.new', 'New email')}
        type="email"
        autoComplete="email"
        autoCapitalize="none"
        value={form.newEmail}
        onChange={form.setNewEmail}
      />
      <ProofFields
        password={form.emailPassword}
        onPassword={form.setEmailPassword}
        code={form.mfaCode}
        onCode={form.setMfaCode}
      />
    </ServerDialog>
  )
}
