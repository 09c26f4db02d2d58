import { authStorage } from './authStorage'

const key = 'kelvora-asked-mails'
const lastsMs = 24 * 3600_000

export interface AskedMail {
  email: string
  at: number
  /** Where the person was when they asked, to go on there. */
  from: string
}

/** The mails with a link that this device has asked for, the newest first. */
export async function readAskedMails(): Promise<AskedMail[]> {
  const text = await authStorage.getItem(key)
  const mails = text ? (JSON.parse(text) as AskedMail[]) : []
  return mails.filter(({ at }) => at > Date.now() - lastsMs)
}

/** A link signs in without a question only where somebody asked for it: others could send one to their own account. */
export async function noteAskedMail(email: string, from = '/'): Promise<void> {
  const others = (await readAskedMails()).filter((mail) => mail.email !== email)
  await authStorage.setItem(key, JSON.stringify([{ email, at: Date.now(), from }, ...others].slice(0, 10)))
}

export async function forgetAskedMail(email: string): Promise<void> {
  const others = (await readAskedMails()).filter((mail) => mail.email !== email)
  await authStorage.setItem(key, JSON.stringify(others))
}
