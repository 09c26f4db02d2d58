import { isMailAddress, validateRecipients } from '@common/mail/recipients'
import { consentMirror, getCurrentUid, useCloudSyncConsent, useCurrentUid } from '@/data/auth'
import { type EmailType, emailIdempotencyKey, type MailInput } from '@/data/mail'
import {
  enqueueEmail,
  listEmails,
  readMailFile,
  removeEmail,
  updateEmail,
} from '@/data/mail/services/emailQueue'
import { eventBus } from '@/shared/services/eventBus'
import { generateId } from '@/shared/utils/generateId'
import { getIssuer, knownOwnName } from '../companies'
import { announceMails } from './mailStore'

declare module '@/shared/services/eventBus' {
  interface AppEvents {
    /** A mail was written, or is to be tried again. */
    'mail:waiting': undefined
    'mail:sent-by-hand': { tempId: string }
  }
}

export interface NewMail extends MailInput {
  type: EmailType
  /** The invoice, quote or rental that it is about. */
  documentId: string
  /** Id of the reminder, besides that of its invoice. */
  mahnungId?: string
  /** Tells letters with the same words apart: the step of a reminder, or when the paper was published. */
  stage?: number
  /** The company whose name and address for answers the mail has, where it says none itself. */
  companyId?: string | undefined
  /** PDF or XML, 15 MB in all. */
  files?: readonly File[]
  /** An id of the mail, where the same step may run twice, as after a crash: the same id sends one mail. */
  tempId?: string
}

/** How a mail can leave. Without "server" people write in their own mail program. */
export type MailWay = 'server' | 'no-account' | 'no-consent'

const wayOf = (uid: string | null, consent: string): MailWay => {
  if (!uid) return 'no-account'
  if (['granted', 'unknown'].includes(consent)) return 'server'
  return 'no-consent'
}

/** Whether the server sends a mail, or the person has to. */
export const useMailWay = (): MailWay => {
  const uid = useCurrentUid()
  return wayOf(uid, useCloudSyncConsent(uid).status)
}

const mostBytes = 15 * 1024 * 1024

export class UnsendableMail extends Error {
  readonly code: 'no-account' | 'no-consent' | 'recipients' | 'reply-to' | 'words' | 'too-large'
  constructor(code: UnsendableMail['code'], message: string = code) {
    super(message)
    this.code = code
  }
}

const checked = (list: readonly string[] | undefined, label: string, required = false) => {
  try {
    return validateRecipients(list, label, required)
  } catch (error) {
    throw new UnsendableMail('recipients', (error as Error).message)
  }
}

/**
 * Keeps a mail with its files on this device and sends it as soon as there is a network, once, also after a restart.
 * Answers its id when it is kept. Its record learns of it when it has left: see `mailKinds.ts`.
 */
export async function sendMail(mail: NewMail): Promise<string> {
  const uid = getCurrentUid()
  const way = wayOf(uid, consentMirror.get().status)
  if (!uid || way !== 'server') throw new UnsendableMail(way === 'server' ? 'no-account' : way)
  const {
    companyId,
    type,
    documentId,
    mahnungId,
    stage,
    files = [],
    tempId = generateId(),
    ...written
  } = mail
  const { name, mail: defaults } = getIssuer(companyId ? { companyId } : undefined)
  const { replyTo: answers = defaults.replyTo ?? '' } = written
  const senderName = written.senderName || defaults.senderName || name || knownOwnName()
  const input = { ccSelf: !!defaults.ccSelf, ...written, senderName }
  const people = {
    to: checked(input.to, 'To', true),
    cc: checked(input.cc, 'Cc'),
    bcc: checked(input.bcc, 'Bcc'),
  }
  const subject = input.subject.replace(/\s+/g, ' ').trim()
  const replyTo = answers.trim()
  if (!subject || !input.text.trim()) throw new UnsendableMail('words')
  if (replyTo && !isMailAddress(replyTo)) throw new UnsendableMail('reply-to')
  if (files.reduce((sum, { size }) => sum + size, 0) > mostBytes) throw new UnsendableMail('too-large')

  const all = [...people.to, ...people.cc, ...people.bcc]
  const idempotencyKey = await emailIdempotencyKey(mahnungId ?? documentId, all, stage)
  const twin = (await listEmails()).find(
    ({ uid: owner, sendInput, queuedAt }) =>
      owner === uid &&
      sendInput.idempotencyKey === idempotencyKey &&
      sendInput.text === input.text &&
      Date.now() - Date.parse(queuedAt) < 60_000,
  )
  if (twin) return twin.tempId // pressed twice

  const kept = await Promise.all(
    files.map(async (file) => {
      const { name, type, size } = file
      return { file: { id: generateId(), name, type, size }, bytes: await file.arrayBuffer() }
    }),
  )
  const entry = {
    tempId,
    type,
    documentId,
    mahnungId,
    uid,
    sendInput: { ...input, ...people, subject, replyTo, idempotencyKey, files: kept.map(({ file }) => file) },
  }
  await enqueueEmail(entry, new Map(kept.map(({ file, bytes }) => [file.id, bytes])))
  announceMails()
  eventBus.publish('mail:waiting')
  eventBus.publish('contacts:reached', people.to)
  return tempId
}

/** Sends a mail at once, whatever went wrong before. */
export async function retryMail(tempId: string): Promise<void> {
  await updateEmail(tempId, ({ failure: _, nextTryAt: __, isStuck: ___, ...entry }) => ({
    ...entry,
    tries: 0,
  }))
  announceMails()
  eventBus.publish('mail:waiting')
}

const find = async (tempId: string) => (await listEmails()).find((entry) => entry.tempId === tempId)

/** Notes that a mail went another way, as by the person's own mail program: its record learns that it was sent. */
export const noteSentByHand = (tempId: string): void => eventBus.publish('mail:sent-by-hand', { tempId })

/** Forgets a mail that waits: nobody gets it any more. */
export async function discardMail(tempId: string): Promise<void> {
  const entry = await find(tempId)
  if (entry) await removeEmail(entry)
  announceMails()
}

/** The files of a mail that waits, for people who send it another way. */
export async function readMailFiles(tempId: string): Promise<File[]> {
  const files = (await find(tempId))?.sendInput.files ?? []
  const read = files.map(async ({ id, name, type }) => {
    const bytes = await readMailFile(id)
    return bytes ? [new File([bytes], name, { type })] : []
  })
  return (await Promise.all(read)).flat()
}
