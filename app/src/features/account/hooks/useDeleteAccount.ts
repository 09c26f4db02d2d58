import { useState } from 'react'
import type { Translate } from '@/i18n'
import type { AuthSlice } from '@/shared/contexts/appContexts'
import { reportError } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'

type Actions = Partial<Pick<AuthSlice['auth']['actions'], 'deleteAccount'>>

/** The form that deletes the account. */
export function useDeleteAccount({ actions }: { actions: Actions }) {
  const [deletePassword, setDeletePassword] = useState('')
  const [showDeleteConfirm, setShowDeleteConfirm] = useState(false)
  const [isDeleting, setIsDeleting] = useState(false)
  const [mfaCode, setMfaCode] = useState('')

  const resetForm = () => {
    setDeletePassword('')
    setMfaCode('')
    setShowDeleteConfirm(false)
  }

  async function handleDelete(t: Translate): Promise<boolean> {
    setIsDeleting(true)
    try {
      if (!actions.deleteAccount) {
        throw new Error(
          t(
            'settings.user.deleteAccount.notAvailable',
            'Account deletion is not available. Please contact support.',
          ),
        )
      }
      await actions.deleteAccount(deletePassword, mfaCode)
      showToast({
        type: 'success',
        message: t('settings.user.deleteAccount.success', 'Your account has been scheduled for deletion.'),
      })
      return true
    } catch (error) {
      reportError({ message: 'Account deletion error', error, source: 'useDeleteAccount.handleDelete' })
      const reason = (error as Error).message
      showToast({
        type: 'error',
        message: reason || t('settings.user.deleteAccount.error', 'Failed to schedule account deletion.'),
      })
      setIsDeleting(false)
      return false
    }
  }

  return {
    deletePassword,
    showDeleteConfirm,
    isDeleting,
    mfaCode,
    setDeletePassword,
    setShowDeleteConfirm,
    setMfaCode,
    resetForm,
    handleDelete,
  }
}
