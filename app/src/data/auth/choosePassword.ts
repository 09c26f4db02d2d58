import { authSettled } from './authState'
import { tellOfNewPassword } from './changePassword'
import { type Consent, readConsents } from './consents'
import { enterByLink } from './mailLink'
import { findChooser } from './waitingLink'

interface PasswordOwner {
  email: string
  /** Only its owner agrees for an account, and whoever began the sign-up may have been somebody else. */
  needsTerms: boolean
  /** They are signed in by their new password, and not before. */
  isWaiting: boolean
}

export async function readPasswordOwner(): Promise<PasswordOwner | null> {
  const chooser = await findChooser()
  if (!chooser) return null
  const { client, user, waiting } = chooser
  const { terms } = await readConsents(user.id, client)
  return { email: user.email ?? '', needsTerms: !terms, isWaiting: waiting !== null }
}

/** Sets the password of whoever came by a link, and signs them in. */
export async function choosePassword(newPassword: string, terms: Consent | null): Promise<void> {
  const chooser = await findChooser()
  if (!chooser) throw Object.assign(new Error('No authenticated session'), { code: 'session_not_found' })
  const { client, waiting } = chooser
  if (terms) {
    const recorded = await client.functions.invoke('record-consent', { body: terms })
    if (recorded.error) throw recorded.error
  }
  const { error } = await client.auth.updateUser({ password: newPassword })
  if (error) throw error
  if (waiting) {
    await enterByLink(waiting)
    await authSettled()
  }
  await tellOfNewPassword({ oldPassword: null, newPassword })
}
