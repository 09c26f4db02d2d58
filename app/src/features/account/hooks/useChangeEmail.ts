import { useState } from 'react'
import type { Translate } from '@/i18n'
import type { AuthSlice } from '@/shared/contexts/appContexts'
import { showToast } from '@/shared/services/showToast'

type Actions = Partial<Pick<AuthSlice['auth']['actions'], 'changeEmail'>>

/** The form that changes the address of the account. */
export function useChangeEmail({ actions }: { actions: Actions }) {
  const [newEmail, setNewEmail] = useState('')
  const [emailPassword, setEmailPassword] = useState('')
  const [isChangingEmail, setIsChangingEmail] = useState(false)
  const [emailError, setEmailError] = useState<string | null>(null)
  const [mfaCode, setMfaCode] = useState('')

  const resetForm = () => {
    setNewEmail('')
    setEmailPassword('')
    setEmailError(null)
    setMfaCode('')
  }

  async function handleChange(t: Translate): Promise<boolean> {
    const refuse = (reason: string) => {
      setEmailError(reason)
      return false
    }
    setEmailError(null)
    if (!newEmail.includes('@'))
      return refuse(t('settings.user.changeEmail.invalidEmail', 'Please enter a valid email address.'))
    if (!emailPassword) {
      return refuse(
        t(
          'settings.user.changeEmail.passwordRequired',
          'Please enter your current password for verification.',
        ),
      )
    }
    if (!actions.changeEmail) {
      return refuse(
        t('settings.user.changeEmail.notAvailable', 'Email change is not available. Please contact support.'),
      )
    }
    setIsChangingEmail(true)
    try {
      await actions.changeEmail(emailPassword, newEmail, mfaCode)
      resetForm()
      showToast({
        type: 'success',
        message: t(
          'settings.user.changeEmail.success',
          'Verification email sent. Please check your inbox to confirm the email change.',
        ),
      })
      return true
    } catch (error) {
      const reason = (error as Error).message
      return refuse(
        reason || t('settings.user.changeEmail.error', 'Failed to change email. Please try again.'),
      )
    } finally {
      setIsChangingEmail(false)
    }
  }

  return {
    newEmail,
    emailPassword,
    isChangingEmail,
    emailError,
    mfaCode,
    setNewEmail,
    setEmailPassword,
    setMfaCode,
    resetForm,
    handleChange,
  }
}
