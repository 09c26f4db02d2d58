/*
 * Brings the stored AI keys in line with a new password. With the old password at hand they are
 * encrypted anew and the work ends there; without it, the key of each configured provider is
 * removed. Errors listed by the first way and failed removals on the second end as warnings.
 */
import { getCloudUid } from '@/data/auth'
import type { PasswordChange } from '@/data/auth/changePassword'
import { reportWarn } from '@/shared/services/logger'
import { aiCredentialStore, reEncryptAllAiCredentials } from './services/aiCredentialStore'

/** Keys open with the password of the account. Nothing opens them after a forgotten one: they are asked for again. */
export default async function onPasswordChange({ oldPassword, newPassword }: PasswordChange): Promise<void> {
  const cloudUid = getCloudUid()
  if (oldPassword) {
    const { errors } = await reEncryptAllAiCredentials(oldPassword, newPassword, cloudUid)
    if (errors.length) {
      reportWarn({
        message: 'AI keys keep their old password',
        error: errors.join(),
        source: 'onPasswordChange',
      })
    }
    return
  }
  for (const { provider } of await aiCredentialStore.listConfiguredAiProviders(cloudUid)) {
    // Caught inside the loop, so that the next provider still gets its turn after a failed
    // removal.
    await aiCredentialStore
      .removeAiCredential(provider, cloudUid)
      .catch((error: unknown) =>
        reportWarn({ message: 'A lost AI key is still kept', error, source: 'onPasswordChange' }),
      )
  }
}
