import type { SupabaseClient } from '@supabase/supabase-js'
import type { Contract, ContractParty, ContractSignature } from '@/data/records/contracts'
import { readFunctionRefusal } from '@/shared/utils/readFunctionRefusal'
import type { SignableContract, SigningLink } from './signingLinks'

type Client = Pick<SupabaseClient, 'functions'>

export interface LinkSecrets {
  postalCode: string
  password: string
}

export interface OpenedContract {
  /** A signed contract comes with the signatures that it has by now. */
  contract: SignableContract & Pick<Contract, 'signatureContractor'>
  expiresAt: string
  /** Why the link counts no more: whoever has signed by it still reads there what they signed. */
  ended?: SigningLink['ended']
}

export type LinkAnswer =
  | { state: 'closed'; requiresPostalCode: boolean; requiresPassword: boolean }
  | ({ state: 'open' } & OpenedContract)
  /** "missing", "withdrawn", "changed", "expired", "wrong" or "locked"; "signed" for a second signature */
  | { state: 'refused'; code: string; lockedSeconds: number }

/** Opens a contract; without `secrets` it asks what the reader has to know. Throws without a server. */
export async function openSigningLink(
  client: Client,
  token: string,
  secrets?: LinkSecrets,
): Promise<LinkAnswer> {
  const { data, error } = await client.functions.invoke('validate-public-document-link', {
    body: { kind: 'contract', token, ...secrets },
  })
  if (!error) return { ...data, state: data.valid ? 'open' : 'closed' }
  const refusal = await readFunctionRefusal(error)
  if (!refusal || refusal.status >= 500) throw error
  return {
    state: 'refused',
    code: String(refusal.body.code),
    lockedSeconds: Number(refusal.headers.get('retry-after')) || 0,
  }
}

export interface ExternalSignature extends Pick<ContractParty, 'street' | 'zip' | 'city' | 'country'> {
  token: string
  password?: string
  /** A data address. */
  signature: string
  name: string
  acceptedTerms: boolean
  confirmEmail?: string
}

/** `httpStatus` is there only when the signature was refused; then `code` says why. */
export interface SubmissionAnswer {
  ok?: boolean
  signature?: ContractSignature
  code?: string
  error?: string
  httpStatus?: number
}

export async function submitExternalSignature(
  client: Client,
  { password, confirmEmail, acceptedTerms, ...signature }: ExternalSignature,
): Promise<SubmissionAnswer> {
  const { data, error } = await client.functions.invoke('submit-external-signature', {
    body: {
      ...signature,
      ...(password && { password }),
      acceptedTerms: !!acceptedTerms,
      confirmEmail: confirmEmail ?? '',
    },
  })
  if (!error) return data
  const refusal = await readFunctionRefusal(error)
  if (!refusal) throw error
  return { ...refusal.body, httpStatus: refusal.status }
}
