/*
 * Writes filings to the table `tax_filings` and reads them back. The writer turns each failure
 * into a result, so its caller has to look at `ok`; the two readers throw instead. Columns are
 * named differently from the fields here, and both directions translate by hand, so a new field
 * needs its place in each.
 */
import { needBackendClient } from '@/data/backendClient'

export interface TaxFiling {
  filingType: 'UStVA' | 'ZM' | 'EÜR'
  period: string
  datenartVersion: string
  testmode: boolean
  status: 'sent' | 'refused'
  returnCode?: number | null
  transferTicket?: string | null
  acknowledgment?: string | null
  errorText?: string | null
  companyId?: string | null
}

/** Notes a filing. It never throws: the return has been sent, whatever becomes of its row. */
export async function recordTaxFiling(filing: TaxFiling): Promise<{ ok: boolean; error: string | null }> {
  try {
    const client = await needBackendClient()
    // Fields left out are written as null, not skipped.
    const { error } = await client.from('tax_filings').insert({
      filing_type: filing.filingType,
      period: filing.period,
      datenart_version: filing.datenartVersion,
      testmode: filing.testmode,
      status: filing.status,
      return_code: filing.returnCode ?? null,
      transfer_ticket: filing.transferTicket ?? null,
      acknowledgment: filing.acknowledgment ?? null,
      error_text: filing.errorText ?? null,
      company_id: filing.companyId ?? null,
    })
    // A filing that is there already is no failure.
    return error && error.code !== '23505' ? { ok: false, error: error.message } : { ok: true, error: null }
  } catch (error) {
    return { ok: false, error: error instanceof Error ? error.message : 'The backend client is unavailable' }
  }
}

/** All that this person has filed, as the server keeps it, and for which company. */
export async function readTaxFilings(): Promise<{ companyId: string | null }[]> {
  const client = await needBackendClient()
  // Oldest first. An error throws here, so `data` can be taken for a list below.
  const { data } = await client.from('tax_filings').select('*').order('created_at').throwOnError()
  // The spread keeps all columns under their own names at runtime, though the type shows only
  // `companyId`.
  return (data as { company_id: string | null }[]).map((row) => ({ ...row, companyId: row.company_id }))
}

/**
 * `ticket` is null where the filing was stored without one.
 */
export interface LastFiling {
  at: string
  ticket: string | null
}

export async function findTaxFiling({
  filingType,
  period,
  companyId,
}: Pick<TaxFiling, 'filingType' | 'period' | 'companyId'>): Promise<LastFiling | null> {
  const client = await needBackendClient()
  const query = client
    .from('tax_filings')
    .select('created_at, transfer_ticket')
    .match({ filing_type: filingType, period, status: 'sent', testmode: false })
  // In SQL nothing equals null, so filings without a company need `is`. An empty `companyId` is
  // treated the same way.
  const { data, error } = await (companyId ? query.eq('company_id', companyId) : query.is('company_id', null))
    .order('created_at', { ascending: false })
    .limit(1)
  if (error) throw error
  // With no match the list is empty, `row` is undefined and the answer null.
  const [row] = data as { created_at: string; transfer_ticket: string | null }[]
  return row ? { at: row.created_at, ticket: row.transfer_ticket } : null
}
