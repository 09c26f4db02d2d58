import { translate } from '@/i18n'
import { noteAskedMail } from './askedMails'
import { mapChangeEmailError, mapDeleteAccountError } from './authMessages'
import { needClient, normalizeEmail } from './authService'
import { getCaptchaToken } from './captcha'
import { confirmIdentity } from './confirmIdentity'
import { postToEdgeFunction } from './session'
import { signOutHere } from './signOutHere'

const prove = async (password: string, code?: string) =>
  confirmIdentity({
    password,
    ...(code && { code: code.replace(/\D/g, '') }),
    captchaToken: await getCaptchaToken(),
  })

/** The wrong password is by far the likeliest failure of a proof, and has no code of its own in the forms. */
export const isWrongPassword = (error: unknown) => (error as { code?: string }).code === 'invalid_credentials'
const wrongPassword = () =>
  new Error(translate('account.errors.wrongPassword', 'This is not your current password.'))

/** The new address counts once its owner has opened the link in the mail to it. */
export async function changeEmail(password: string, newEmail: string, code?: string): Promise<void> {
  const email = normalizeEmail(newEmail)
  try {
    await prove(password, code)
    const { error } = await (await needClient()).auth.updateUser({ email })
    if (error) throw error
    await noteAskedMail(email, '/settings?section=account')
  } catch (error) {
    throw isWrongPassword(error)
      ? wrongPassword()
      : new Error(mapChangeEmailError(error as Error, translate), { cause: error })
  }
}

/** The server erases the account after some time. The data on this device stays. */
export async function deleteAccount(password: string, code?: string): Promise<void> {
  try {
    await prove(password, code)
    await postToEdgeFunction('/delete-account')
  } catch (error) {
    throw isWrongPassword(error)
      ? wrongPassword()
      : new Error(mapDeleteAccountError(error as Error, translate), { cause: error })
  }
  await signOutHere()
}
