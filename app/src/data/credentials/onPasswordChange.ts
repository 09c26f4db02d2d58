import { getCloudUid } from '@/data/auth'
import type { PasswordChange } from '@/data/auth/changePassword'
import { credentialStore } from './services/credentialStore'

/** Keys of other services open with the password of the account. After a forgotten one they are removed by hand. */
export default async function onPasswordChange({ oldPassword, newPassword }: PasswordChange): Promise<void> {
  if (!oldPassword) return
  await credentialStore.reEncryptAllCredentials(oldPassword, newPassword, getCloudUid())
}
