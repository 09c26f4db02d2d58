/*
 * Builds, issues and signs the envelope that holds a signature drawn in the app. An envelope
 * starts as created, has to be issued to become sent, and can only then be signed; a table of
 * steps guards both changes. Each function returns a new object and leaves the old one as it was,
 * so the caller has to keep the result. Times come in as arguments, never from the clock.
 */
import { toHex } from '@common/toHex'
import { dayMs } from '@common/wallTime'
import type { SignatureEnvelope } from '@/data/records/customerQuotes'
import { allowsStatus, type StatusTable } from '../../statusTable'

type EnvelopeStatus = NonNullable<SignatureEnvelope['status']>

/**
 * Signed, declined and expired lead nowhere, which is what stops a second signature from replacing
 * the first.
 */
const steps: StatusTable<EnvelopeStatus> = {
  created: ['sent', 'expired'],
  sent: ['signed', 'declined', 'expired'],
  signed: [],
  declined: [],
  expired: [],
}

/** How long an envelope usually lives, in days. */
const usualLife = 30

/** 64 hexadecimal digits that nobody can guess. */
export function mintSigningToken(): string {
  // Two UUIDs without their hyphens have 32 digits each, and the fallback writes 32 bytes as two
  // digits each, so both ways give 64. Without either source it throws rather than use a weaker
  // one.
  const random = globalThis.crypto
  if (random?.randomUUID) return `${random.randomUUID()}${random.randomUUID()}`.replaceAll('-', '')
  if (random?.getRandomValues) return toHex(random.getRandomValues(new Uint8Array(32)))
  throw new Error('mintSigningToken: no secure RNG available.')
}

interface EnvelopeWishes {
  documentType: string
  documentId: string
  nowIso: string
  userId?: string | null
  signerName?: string
  signerEmail?: string
  token?: string
  ttlDays?: number
}

/** What a signature that is drawn here is kept in. It has the shape of one from a signing service. */
export function buildSelfHostedEnvelope({
  documentType,
  documentId,
  nowIso,
  userId,
  signerName = '',
  signerEmail = '',
  token = mintSigningToken(),
  ttlDays = usualLife,
}: EnvelopeWishes): SignatureEnvelope {
  if (!documentId || !documentType)
    throw new Error('buildSelfHostedEnvelope: documentType + documentId are required.')
  if (!nowIso)
    throw new Error('buildSelfHostedEnvelope: nowIso is required (pass a timestamp; this module is pure).')
  // NaN and infinite values get the usual life, but 0 is kept and makes the envelope expire at the
  // moment it is built.
  const life = Number.isFinite(ttlDays) ? ttlDays : usualLife
  // One token serves as id, vendor id and last part of the signing path, so these have to change
  // together. With the usual life, an envelope built on 1 March at 10:00 UTC expires on 31 March
  // at 10:00 UTC.
  return {
    id: token,
    userId: userId || '',
    documentType,
    documentId,
    quoteId: documentType === 'quote' ? documentId : '',
    vendor: 'self_hosted',
    vendorEnvelopeId: token,
    vendorEnvelopeUrl: `/sign/${token}`,
    token,
    expiresAt: new Date(Date.parse(nowIso) + life * dayMs).toISOString(),
    status: 'created',
    signerEmail,
    signerName,
    signedAt: null,
    declinedAt: null,
    declineReason: null,
    signedPdfStoragePath: null,
    auditCertificateStoragePath: null,
    signatureImage: null,
    signerIpHash: null,
    signerConsent: null,
    cost: { amount: 0, currency: 'EUR' },
    createdAt: nowIso,
    updatedAt: nowIso,
  }
}

/**
 * A missing envelope fails here too, with undefined as its status in the message.
 */
function checkStep(envelope: SignatureEnvelope | null | undefined, to: EnvelopeStatus, verb: string) {
  if (!envelope || !allowsStatus(steps, envelope.status, to))
    throw new Error(`Cannot ${verb}: ${envelope?.status} ↛ ${to}.`)
}

/** Issues an envelope, which then waits for whoever signs. */
export function issueEnvelope(envelope: SignatureEnvelope, nowIso: string): SignatureEnvelope {
  checkStep(envelope, 'sent', 'issue')
  return { ...envelope, status: 'sent', updatedAt: nowIso }
}

interface Signing {
  signatureImage: string | null
  signerName?: string
  consent: unknown
  signedAtIso: string
  signerIpHash?: string | null
}

export function applySelfHostedSignature(
  envelope: SignatureEnvelope,
  { signatureImage, signerName, consent, signedAtIso, signerIpHash }: Signing,
): SignatureEnvelope {
  // The status is checked first, so an envelope that is already signed is reported as such, even
  // if picture or consent are missing too.
  checkStep(envelope, 'signed', 'sign')
  if (!signatureImage) throw new Error('applySelfHostedSignature: signatureImage is required.')
  if (!consent) throw new Error('applySelfHostedSignature: explicit consent is required.')
  const { expiresAt } = envelope
  // The times are compared as text, which matches their order only while both are in the UTC form
  // of toISOString. Signing at the exact moment of expiry still passes, and an envelope without an
  // expiry text has no limit.
  if (typeof expiresAt === 'string' && signedAtIso > expiresAt)
    throw new Error('applySelfHostedSignature: signing link has expired.')
  return {
    ...envelope,
    status: 'signed',
    signedAt: signedAtIso,
    updatedAt: signedAtIso,
    signatureImage,
    signerName: signerName || envelope.signerName || '',
    signerIpHash: signerIpHash ?? null,
    signerConsent: consent,
  }
}
