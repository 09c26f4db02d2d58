import { hashSecretToHex } from '@common/hashes'
import { authStorage } from './authStorage'

const key = 'kelvora-asked-mails'
const lastsMs = 24 * 3600_000

interface AskedMail {
  /** The hash in place of the address: the next person at this device need not read it. */
  addressHash: string
  at: number
  /** Where the person was when they asked, to go on there. */
  from: string
  /** What the server calls the sign-up that began here. */
  signUp?: string
}

async function readAskedMails(): Promise<AskedMail[]> {
  const text = await authStorage.getItem(key)
  const mails = text ? (JSON.parse(text) as AskedMail[]) : []
  return mails.filter(({ at }) => at > Date.now() - lastsMs)
}

/** Whether this device has asked for a mail with a link, and still waits for it. */
export const expectsMail = async (): Promise<boolean> => (await readAskedMails()).length > 0

/** Show the server, with a link, that the password of a sign-up was chosen on this device. */
export const findSignUps = async (): Promise<string[]> =>
  (await readAskedMails()).flatMap(({ signUp }) => signUp ?? [])

export async function findAskedMail(email: string): Promise<AskedMail | undefined> {
  const addressHash = await hashSecretToHex(email)
  return (await readAskedMails()).find((mail) => mail.addressHash === addressHash)
}

/** A link signs in without a question only where somebody asked for it: others could send one to their own account. */
export async function noteAskedMail(email: string, from = '/', signUp?: string): Promise<void> {
  const addressHash = await hashSecretToHex(email)
  const mails = await readAskedMails()
  const before = mails.find((mail) => mail.addressHash === addressHash)
  const others = mails.filter((mail) => mail !== before)
  // Whoever asks for a new password meanwhile may still open the mail of their sign-up.
  const asked = { addressHash, at: Date.now(), from, signUp: signUp ?? before?.signUp }
  await authStorage.setItem(key, JSON.stringify([asked, ...others].slice(0, 10)))
}

export async function forgetAskedMail(email: string): Promise<void> {
  const addressHash = await hashSecretToHex(email)
  const others = (await readAskedMails()).filter((mail) => mail.addressHash !== addressHash)
  await authStorage.setItem(key, JSON.stringify(others))
}
