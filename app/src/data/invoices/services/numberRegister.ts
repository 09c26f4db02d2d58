import type { SupabaseClient } from '@supabase/supabase-js'

type Client = Pick<SupabaseClient, 'from' | 'rpc'>

type DocumentKind = 'invoice' | 'credit_note' | 'quote' | 'order_confirmation' | 'delivery_note'

/** One row of the server's register. */
export interface DocumentNumber {
  documentId: string
  /** The company's id; empty for the default company. */
  companyId: string
  kind: DocumentKind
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
  /** The company's id; none for the default company. */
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
  N0007: 'openElsewhere',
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

export interface Cancellation {
  id: string
  number: string
  /** "YYYY-MM-DD" */
  date: string
  /** The invoice had been cancelled before, by this same document. */
  isRefused: boolean
}

/** Who has which number. It needs a session, but nobody's consent to sync: it knows no contents. */
export interface NumberRegister {
  /** Gives a document its number, the same however often it is asked for and from whichever device. */
  issueNumber(request: NumberRequest): Promise<DocumentNumber>
  cancelInvoice(wanted: {
    originalId: string
    documentId: string
    seal: string
    date: string
    /** The session of the window that has the invoice open, if one has. */
    sessionId?: string | undefined
  }): Promise<Cancellation>
  countNumbers(kinds: readonly DocumentKind[]): Promise<number>
  /** Answers the documents whose number belongs to another one. */
  addKnownNumbers(numbers: readonly DocumentNumber[]): Promise<string[]>
  /** The seals by document. One without a number has none. */
  readSeals(ids: readonly string[]): Promise<ReadonlyMap<string, string>>
  /** The invoices that were cancelled. */
  listCancelled(): Promise<string[]>
}

export function createNumberRegister(client: Client): NumberRegister {
  const numbers = () => client.from('document_numbers')
  return {
    async issueNumber({ companyId, documentId, kind, year, seal, prefix, corrects }) {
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
      // Where another device asked first, year and prefix are that one's.
      return read<DocumentNumber>(await numbers().select(columns).eq('document_id', documentId).single())
    },
    cancelInvoice: async ({ originalId, documentId, seal, date, sessionId }) =>
      read<Cancellation>(
        await client.rpc('cancel_invoice', {
          p_original_id: originalId,
          p_document_id: documentId,
          p_seal: seal,
          p_date: date,
          p_session_id: sessionId ?? null,
        }),
      ),
    async countNumbers(kinds) {
      const found = await numbers().select('*', { count: 'exact', head: true }).in('kind', kinds)
      read(found)
      return found.count ?? 0
    },
    async addKnownNumbers(known) {
      const p_numbers = known.map(({ documentId, companyId, issuedOn, ...number }) => ({
        ...number,
        document_id: documentId,
        company_id: companyId,
        issued_on: issuedOn,
      }))
      return read<string[]>(await client.rpc('add_known_numbers', { p_numbers }))
    },
    async readSeals(ids) {
      const seals = new Map<string, string>()
      // The ids stand in the address of the request, which has an end.
      for (let start = 0; start < ids.length; start += 100) {
        const found = numbers()
          .select('document_id, seal')
          .in('document_id', ids.slice(start, start + 100))
        for (const row of read<{ document_id: string; seal: string }[]>(await found))
          seals.set(row.document_id, row.seal)
      }
      return seals
    },
    async listCancelled() {
      const found = numbers().select('corrects').eq('kind', 'invoice').not('corrects', 'is', null)
      return read<{ corrects: string }[]>(await found).map(({ corrects }) => corrects)
    },
  }
}
