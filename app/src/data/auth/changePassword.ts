import { needClient } from './authService'

export interface PasswordChange {
  /** The old password; null when it was forgotten: what only it could open is lost. */
  oldPassword: string | null
  newPassword: string
}

/** What is encrypted with the password says here how it is encrypted anew. */
const handlers = import.meta.glob<{ default: (change: PasswordChange) => Promise<unknown> }>(
  '../*/onPasswordChange.ts',
)

export async function tellOfNewPassword(change: PasswordChange): Promise<void> {
  for (const load of Object.values(handlers)) await (await load()).default(change)
}

/** Ends all other sessions. The person has just shown who they are, by `confirmIdentity`. */
export async function changePassword(change: PasswordChange): Promise<void> {
  const { error } = await (await needClient()).auth.updateUser({ password: change.newPassword })
  if (error) throw error
  await tellOfNewPassword(change)
}
