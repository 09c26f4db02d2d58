import { isDecided, type Selections } from '@common/sales/quotes'
import { getAuthState } from '@/data/auth'
import {
  applySelfHostedSignature,
  buildSelfHostedEnvelope,
  issueEnvelope,
  withQuoteEvent,
} from '@/data/quotes'
import { customerQuotes, type Quote } from '@/data/records/customerQuotes'
import { nowIso } from '@/shared/utils/plain'
import { stableId } from '@/shared/utils/stableId'
import { getRecord, updateRecord } from '../records'
import { acceptSigned } from './acceptSigned'
import { withContractType, withoutProposedType } from './contractType'
import { hashQuote } from './hashQuote'

interface Signing {
  signerName: string
  /** The drawn signature, as a data address. */
  signatureImage: string | null
  /** The words that were agreed to. */
  consent: string
  selections: Selections
}

/** Why a quote can't be signed now. */
export type SigningProblem = 'changed' | 'closed' | 'undecided' | 'freibleibend'

const canSign = ({ status = 'draft' }: Quote) => ['draft', 'pending', 'sent'].includes(status)

/**
 * Keeps the customer's signature with the contents that they had before them. One that was sent is accepted with it,
 * others are as soon as they are sent. Answers what keeps it from being signed.
 */
export async function signQuote(
  shown: Quote,
  { signerName, signatureImage, consent, selections }: Signing,
): Promise<SigningProblem | null> {
  const { id, customerSnapshot } = shown
  const contentHash = await hashQuote(withContractType(shown))
  const current = getRecord(customerQuotes, id)
  if (!current || !canSign(current)) return 'closed'
  if (current.bindingMode === 'freibleibend') return 'freibleibend'
  if ((await hashQuote(withContractType(current))) !== contentHash) return 'changed'
  if (!isDecided(current.lineItems ?? [], selections)) return 'undecided'
  const at = nowIso()
  const uid = getAuthState().user?.uid ?? ''
  const envelope = buildSelfHostedEnvelope({
    documentType: 'quote',
    documentId: id,
    nowIso: at,
    userId: uid,
    signerName,
    signerEmail: customerSnapshot?.email ?? '',
  })
  const signed = applySelfHostedSignature(issueEnvelope(envelope, at), {
    signatureImage,
    signerName,
    consent,
    signedAtIso: at,
  })
  const signatureEnvelope = { ...signed, contentHash, selections, isTypeProposed: !current.contractType }
  const event = { id: stableId(signed.id), at, action: 'signed', byUid: uid, details: { signerName } }
  updateRecord(
    customerQuotes,
    id,
    (quote) => withQuoteEvent({ ...withContractType(quote), signatureEnvelope }, event),
    {
      isAutomatic: true,
    },
  )
  // Without a connection the signature stands, and the quote is accepted once there is one.
  const isTaken = await acceptSigned(id).catch(() => true)
  if (isTaken) return null
  // The customer has answered at the link, or the last day of the quote is over: the signature would say something
  // else.
  removeSignature(id)
  return 'closed'
}

/** Takes the signature away, so that the quote can be changed again. */
export function removeSignature(id: string): void {
  const event = { at: nowIso(), action: 'signature_removed', byUid: getAuthState().user?.uid ?? '' }
  updateRecord(
    customerQuotes,
    id,
    (quote) => withQuoteEvent({ ...withoutProposedType(quote), signatureEnvelope: null }, event),
    { isAutomatic: true },
  )
}
