/*
 * Changes the password of the account. This component holds just the new password; `ProofDialog`
 * collects the proof and hands the current password to `onProven`, which makes the change and then
 * announces it.
 */
import { useState } from 'react'
import { queryClient } from '@/core/query'
import { changePassword } from '@/data/auth/changePassword'
import { useTranslation } from '@/i18n'
import { PasswordField } from '@/shared/components/PasswordField'
import { showToast } from '@/shared/services/showToast'
import { sessionsKey } from '../logic/sessionsKey'
import { ProofDialog } from './ProofDialog'

export function ChangePasswordDialog({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation()
  const [newPassword, setNewPassword] = useState('')
  // `check` returns a message to refuse the new password, or null to accept it: 7 characters give
  // the message, 8 give null. The number also stands in the texts of the message and the hint, so
  // all three have to change together.
  return (
    <ProofDialog
      title={t('account.password.changeTitle', 'Change password')}
      description={t('account.password.changeText', 'Your other devices are signed out.')}
      action={t('account.password.changeTitle', 'Change password')}
      check={() =>
        newPassword.length < 8
          ? t('account.password.tooShort', 'Take a password with 8 characters or more.')
          : null
      }
      onProven={async ({ password }) => {
        // Has to succeed first: if it rejects, the steps below are skipped and no success is
        // announced.
        await changePassword({ newPassword, oldPassword: password })
        // The other devices are signed out by now, so a cached list of sessions is out of date.
        // This is not awaited, and the toast does not wait for it.
        queryClient.invalidateQueries(sessionsKey)
        showToast({
          type: 'success',
          message: t('account.password.changed', 'Password changed. Your other devices are signed out.'),
        })
      }}
      onClose={onClose}
    >
      <PasswordField
        kind="new"
        label={t('account.password.new', 'New password')}
        hint={t('account.password.rule', '8 characters or more')}
        value={newPassword}
        onChange={setNewPassword}
      />
    </ProofDialog>
  )
}
