import { getCurrentUid } from '@/data/auth'
import type { PasswordChange } from '@/data/auth/changePassword'
import { reportWarn } from '@/shared/services/logger'
import { encryptionStore, refreshKeys, statusOf } from './dataKey'
import { changeEncryptionPassword } from './encryptionService'
import { WrongSecretError } from './wrappedKeys'

/** Whoever uses one password for the account and for encryption goes on with one. */
export default async function onPasswordChange({ oldPassword, newPassword }: PasswordChange): Promise<void> {
  const uid = getCurrentUid()
  if (!uid || !oldPassword) return
  try {
    await refreshKeys(uid)
    if (['locked', 'unlocked'].includes(statusOf(encryptionStore.getState())))
      await changeEncryptionPassword(uid, oldPassword, newPassword)
  } catch (error) {
    // The account has its new password already; the older one goes on opening what is encrypted.
    if (!(error instanceof WrongSecretError))
      reportWarn({ message: 'The encryption password was not changed', error, source: 'onPasswordChange' })
  }
}
