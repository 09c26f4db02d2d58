import { getCurrentUid } from '@/data/auth'
import { loadBackendClient } from '@/data/backendClient'
import { hasLeft, namesOldSum, type WrittenLetter } from '@/data/dunning'
import { mayLeave, sealOf } from '@/data/dunning/services/reminderRegister'
import { openAmountOf } from '@/data/invoices'
import type { EmailQueueEntry } from '@/data/mail'
import { listEmails } from '@/data/mail/services/emailQueue'
import { type Invoice, invoices, type Mahnung } from '@/data/records/invoices'
import { generateId } from '@/shared/utils/generateId'
import { nowIso } from '@/shared/utils/plain'
import { discardMail, sendMail } from '../mail'
import { loadRecords } from '../records'
import { whenSaved } from '../state'
import { changeLetters, getDunned, getInvoices } from './dunned'
import { mailOf, readLetterPdf, rewriteLetter } from './letters'

/** The id of a letter's mail. It begins with the seal of what the mail brings: the record may hold another letter by then. */
export const tokenOf = async (letter: WrittenLetter): Promise<string> =>
  `${await sealOf(letter)}.${generateId()}`

const sealIn = (tempId: string) => tempId.split('.')[0] ?? ''

async function mayGo(invoiceId: string, letterId: string, seal: string): Promise<boolean> {
  await loadRecords(invoices)
  const letter = getDunned(invoiceId)?.mahnungen?.find(({ id }) => id === letterId)
  if (!letter || letter.withdrawn) return false
  const client = getCurrentUid() ? await loadBackendClient() : null
  return !client || mayLeave(client, { invoiceId, letterId, stage: letter.stage, seal })
}

/**
 * Whether a letter needs no mail any more: it was withdrawn or paid, or another device was first. Where the open sum
 * has changed this throws, so that the mail stays until somebody has decided.
 */
export async function isLetterObsolete({
  documentId,
  mahnungId = '',
  tempId,
}: EmailQueueEntry): Promise<boolean> {
  await loadRecords(invoices)
  const invoice = getDunned(documentId)
  const letter = invoice?.mahnungen?.find(({ id }) => id === mahnungId)
  if (invoice && letter && !letter.withdrawn && !hasLeft(letter)) {
    const open = openAmountOf(invoice, getInvoices())
    if (!open) return true
    if (namesOldSum(letter, open))
      throw Object.assign(new Error('The open sum has changed'), { code: 'old_sum' })
  }
  return !(await mayGo(documentId, mahnungId, sealIn(tempId)))
}

/** Writes a letter again that names an old sum, and keeps what waits of that one from leaving. */
export async function renewLetter(
  invoiceId: string,
  letter: WrittenLetter,
  reason: string,
): Promise<WrittenLetter | null> {
  const next = await rewriteLetter(invoiceId, letter, reason)
  if (next) {
    for (const { mahnungId, tempId } of await listEmails()) {
      if (mahnungId === letter.id) await discardMail(tempId)
    }
  }
  return next
}

async function noteLetterSent(
  invoiceId: string,
  letterId: string,
  sent: Pick<Mahnung, 'messageId' | 'recipients' | 'sentByHandAt'>,
): Promise<void> {
  await loadRecords(invoices)
  changeLetters(
    invoiceId,
    (invoice): Invoice => ({
      ...invoice,
      mahnungen: (invoice.mahnungen ?? []).map((letter) =>
        letter.id === letterId ? { ...letter, ...sent } : letter,
      ),
    }),
  )
  await whenSaved()
}

/** Notes that a letter went by the person's own mail program, or on paper: other devices should not send theirs. */
export async function noteLetterByHand(invoiceId: string, letter: WrittenLetter, to: string): Promise<void> {
  await noteLetterSent(invoiceId, letter.id, { sentByHandAt: nowIso(), ...(to && { recipients: [to] }) })
  await mayGo(invoiceId, letter.id, await sealOf(letter))
}

/**
 * Notes that a waiting mail has left: by the server or, without a `messageId`, by hand, which the server can't know.
 */
export async function noteLetterMailed(entry: EmailQueueEntry, messageId: string): Promise<void> {
  const { documentId, mahnungId = '', tempId, sendInput } = entry
  await noteLetterSent(documentId, mahnungId, {
    messageId: messageId || null,
    recipients: [...sendInput.to],
  })
  // The mail must not stay, or leave too, because nobody could be asked.
  if (!messageId) await mayGo(documentId, mahnungId, sealIn(tempId)).catch(() => {})
}

/** Sends a letter as it is, with the words that belong to it. */
export async function sendLetter(invoice: Invoice, letter: WrittenLetter): Promise<void> {
  const { to, ...words } = mailOf(invoice, letter)
  const file = await readLetterPdf(invoice, letter)
  await sendMail({
    type: 'mahnung',
    documentId: invoice.id,
    mahnungId: letter.id,
    stage: letter.stage,
    companyId: invoice.companyId,
    tempId: await tokenOf(letter),
    ...words,
    to: [to],
    files: file ? [file] : [],
  })
}
