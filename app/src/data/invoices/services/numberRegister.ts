import type { SupabaseClient } from '@supabase/supabase-js'

type Client = Pick<SupabaseClient, 'from' | 'rpc'>

/** One row of the server's register. */
export interface DocumentNumber {
  documentId: string
  /** Empty for the default company. */
  companyId: string
  kind: 'invoice' | 'credit_note'
  year: number
  counter: number
  number: string
  /** The invoice that this document cancels or credits. */
  corrects: string | null
  seal: string
  /** "YYYY-MM-DD", in Berlin. */
  issuedOn: string
}

export interface NumberRequest extends Pick<DocumentNumber, 'documentId' | 'kind' | 'year' | 'seal'> {
  /** None for the default company. */
  companyId?: string | null
  prefix?: string
  corrects?: string | null
}

/** Why the register gives no number. What has another reason, such as a lost network, is tried again. */
const refusals = {
  N0001: 'otherContents',
  N0002: 'cancelled',
  N0003: 'unknown',
  N0004: 'notCancellable',
  N0005: 'credited',
  N0006: 'wrongClock',
} as const

export class NumberRefusal extends Error {
  readonly reason: (typeof refusals)[keyof typeof refusals]
  constructor(reason: NumberRefusal['reason']) {
    super(`The register refuses: ${reason}`)
    this.reason = reason
  }
}

interface Answer<T> {
  data: T | null
  error: { code?: string; message: string } | null
  status: number
}

/** "OFFLINE" says that no answer came: the number may have been given all the same. */
function read<T>({ data, error, status }: Answer<T>): T {
  if (!error) return data as T
  const { code = '', message } = error
  if (Object.hasOwn(refusals, code)) throw new NumberRefusal(refusals[code as keyof typeof refusals])
  throw Object.assign(new Error(message), { code: status ? code : 'OFFLINE' })
}

const columns =
  'documentId:document_id, companyId:company_id, kind, year, counter, number, corrects, seal, issuedOn:issued_on'

export async function readNumbers(client: Client, ids: readonly string[]): Promise<DocumentNumber[]> {
  if (!ids.length) return []
  const found = client.from('document_numbers').select(columns).in('document_id', ids)
  return read<DocumentNumber[]>(await found)
}

/** The same document gets the same number, however often it is asked for and from whichever device. */
export async function issueNumber(client: Client, request: NumberRequest): Promise<DocumentNumber> {
  const { companyId, documentId, kind, year, seal, prefix, corrects } = request
  const input = {
    p_kind: kind,
    p_year: year,
    p_document_id: documentId,
    p_seal: seal,
    p_prefix: prefix ?? null,
    p_corrects: corrects ?? null,
  }
  read(
    await (companyId
      ? client.rpc('issue_company_number', { p_company_id: companyId, ...input })
      : client.rpc('issue_invoice_number', input)),
  )
  const [issued] = await readNumbers(client, [documentId])
  if (!issued) throw new Error('The register lacks a number that it has just given')
  return issued
}

/** Answers the documents whose number belongs to another one. */
export async function addKnownNumbers(client: Client, numbers: readonly DocumentNumber[]): Promise<string[]> {
  const p_numbers = numbers.map(({ documentId, companyId, issuedOn, ...number }) => ({
    ...number,
    document_id: documentId,
    company_id: companyId,
    issued_on: issuedOn,
  }))
  return read<string[]>(await client.rpc('add_known_numbers', { p_numbers }))
}

export interface Cancellation {
  id: string
  number: string
  date: string
  /** The invoice had been cancelled before, by this same document. */
  isRefused: boolean
}

export const cancelInvoice = async (
  client: Client,
  { originalId, documentId, seal, date }: Record<'originalId' | 'documentId' | 'seal' | 'date', string>,
): Promise<Cancellation> =>
  read<Cancellation>(
    await client.rpc('cancel_invoice', {
      p_original_id: originalId,
      p_document_id: documentId,
      p_seal: seal,
      p_date: date,
    }),
  )
