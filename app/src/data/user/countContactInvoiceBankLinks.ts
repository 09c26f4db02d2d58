import { readStoredSession } from '@/data/auth'
import { type BackendClient, loadBackendClient } from '@/data/backendClient'

const clientOfUser = async () => ((await readStoredSession()) ? loadBackendClient() : null)

/** How many bank transactions are linked to invoices of a contact; 0 where that can't be told. */
export async function countContactInvoiceBankLinks(
  contactId: string,
  loadClient: () => Promise<Pick<BackendClient, 'from'> | null> = clientOfUser,
): Promise<number> {
  try {
    const client = await loadClient()
    if (!client) return 0
    const invoices = await client.from('invoices').select('id').eq('customer_snapshot->>contactId', contactId)
    if (invoices.error || !Array.isArray(invoices.data) || !invoices.data.length) return 0
    const links = await client
      .from('bank_transaction_links')
      .select('id', { count: 'exact', head: true })
      .eq('entity_type', 'invoice')
      .in(
        'entity_id',
        invoices.data.map(({ id }) => id),
      )
    return links.error ? 0 : (links.count ?? 0)
  } catch {
    return 0 // Without an answer nothing can be said about links.
  }
}
