/*
 * Changes the address of an account or deletes the account, each after the person has proved anew
 * who they are. A failed proof and a refused request end in the same catch, which throws a
 * sentence for the screen and keeps the first error as its cause.
 */
import { translate } from '@/i18n'
import { noteAskedMail } from './askedMails'
import { mapChangeEmailError, mapDeleteAccountError, sayFailedProof } from './authMessages'
import { needClient, normalizeEmail } from './authService'
import { getCaptchaToken } from './captcha'
import { confirmIdentity } from './confirmIdentity'
import { postToEdgeFunction } from './session'
import { signOutHere } from './signOutHere'

async function prove(password: string, code?: string): Promise<void> {
  try {
    await confirmIdentity({
      password,
      ...(code && { code: code.replace(/\D/g, '') }),
      captchaToken: await getCaptchaToken(),
    })
  } catch (error) {
    // This error carries no code and no status, so the mappers in the callers fall through to its
    // message and hand the sentence on unchanged.
    throw new Error(sayFailedProof(error, translate), { cause: error })
  }
}

/** The new address counts once its owner has opened the link in the mail to it. */
export async function changeEmail(password: string, newEmail: string, code?: string): Promise<void> {
  const email = normalizeEmail(newEmail)
  try {
    await prove(password, code)
    const { error } = await (await needClient()).auth.updateUser({ email })
    if (error) throw error
    await noteAskedMail(email, '/settings?section=account')
  } catch (error) {
    throw new Error(mapChangeEmailError(error as Error, translate), { cause: error })
  }
}

/** The server erases the account after some time. The data on this device stays. */
export async function deleteAccount(password: string, code?: string): Promise<void> {
  try {
    await prove(password, code)
    await postToEdgeFunction('/delete-account')
  } catch (error) {
    throw new Error(mapDeleteAccountError(error as Error, translate), { cause: error })
  }
  // Reached only once the server has accepted: after a wrong password the person stays signed in.
  await signOutHere()
}
