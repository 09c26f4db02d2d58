import { hashText } from '@common/hashes'
import { askForFiling, ElsterError, type SubmissionResult, submitElsterFiling } from './elsterFunctions'
import { findTaxFiling, type LastFiling, recordTaxFiling, type TaxFiling } from './taxFilings'

export type FilingSubject = Pick<TaxFiling, 'filingType' | 'period' | 'companyId'>

/** A filing of which this device doesn't know everything yet. Certificate and PIN are never part of it. */
interface Running extends FilingSubject {
  token: string
  datenartVersion: string
  /** The answer once the return was filed; kept until its row is stored. */
  filed?: { at: string; answer: SubmissionResult }
}

const placeOf = (uid: string, { filingType, period, companyId }: FilingSubject) =>
  `taxFiling:${uid}:${companyId ?? ''}:${filingType}:${period}`

function read(uid: string, subject: FilingSubject): Running | null {
  const stored = localStorage.getItem(placeOf(uid, subject))
  return stored ? (JSON.parse(stored) as Running) : null
}
// Keeps the filing. Where that is impossible this throws, and nothing is sent.
const keep = (uid: string, running: Running) =>
  localStorage.setItem(placeOf(uid, running), JSON.stringify(running))
const forget = (uid: string, subject: FilingSubject) => localStorage.removeItem(placeOf(uid, subject))

/** Whether the answer to a filing got lost. It may have arrived, so nothing is sent until somebody has asked. */
export function isFilingUnclear(uid: string, subject: FilingSubject): boolean {
  const running = read(uid, subject)
  return !!running && !running.filed
}

async function storeRow(uid: string, { filed, ...running }: Running): Promise<boolean> {
  if (!filed) return false
  const { filingType, period, companyId, datenartVersion } = running
  const { ok } = await recordTaxFiling({
    filingType,
    period,
    companyId,
    datenartVersion,
    testmode: false,
    status: 'sent',
    returnCode: filed.answer.returnCode,
    transferTicket: filed.answer.transferTicket,
    acknowledgment: filed.answer.serverResponse,
  })
  if (ok) forget(uid, running)
  return ok
}

async function settle(uid: string, running: Running, answer: SubmissionResult): Promise<SubmissionResult> {
  if (answer.sent) {
    const filed = { ...running, filed: { at: new Date().toISOString(), answer } }
    keep(uid, filed)
    await storeRow(uid, filed)
  } else forget(uid, running)
  return answer
}

/** Refusals before anything is passed on to the tax office. After all others it may have arrived. */
const surelyNotFiled: readonly unknown[] = ['not_filed', 'validation_failed', 'no_authorization']

/** Sends a return, once. */
export async function fileReturn(
  uid: string,
  subject: FilingSubject,
  { xml, datenartVersion }: { xml: string; datenartVersion: string },
  secrets: { certBase64: string; pin: string },
): Promise<SubmissionResult> {
  const before = read(uid, subject)
  // The ticket of an earlier filing would be lost with the next one.
  if (before && !(await storeRow(uid, before)))
    throw new ElsterError('It is not clear yet what became of the last filing.', 'filing_unclear')
  const running: Running = { ...subject, datenartVersion, token: await hashText(`${uid} ${xml}`) }
  keep(uid, running)
  try {
    const answer = await submitElsterFiling({ xml, datenartVersion, ...secrets, token: running.token })
    return await settle(uid, running, answer)
  } catch (error) {
    if (error instanceof ElsterError && surelyNotFiled.includes(error.code)) forget(uid, subject)
    throw error
  }
}

/** What became of a filing whose answer got lost: null when it never arrived. Throws while nobody knows. */
export async function askWhatBecameOf(uid: string, subject: FilingSubject): Promise<SubmissionResult | null> {
  const running = read(uid, subject)
  if (!running) return null
  if (running.filed) return running.filed.answer
  try {
    const answer = await askForFiling(running.token)
    if (!answer.available) throw new ElsterError('The server has no way to the tax office now.')
    return await settle(uid, running, answer)
  } catch (error) {
    if (!(error instanceof ElsterError && error.code === 'not_filed')) throw error
    forget(uid, subject)
    return null
  }
}

/** When this return was last sent, also from other devices. */
export async function findLastFiling(uid: string, subject: FilingSubject): Promise<LastFiling | null> {
  const running = read(uid, subject)
  if (running?.filed && !(await storeRow(uid, running)))
    return { at: running.filed.at, ticket: running.filed.answer.transferTicket }
  return findTaxFiling(subject)
}
