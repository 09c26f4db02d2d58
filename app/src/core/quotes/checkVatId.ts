import { fetchViaThirdPartyProxy } from '@/data/location/services/thirdPartyProxy'
import { customerQuotes, type Quote } from '@/data/records/customerQuotes'
import { nowIso } from '@/shared/utils/plain'
import { updateRecord } from '../records'

/** Asks the register of the EU for the customer's VAT id, and notes on the quote that it is right. */
export async function checkVatId({
  id,
  customerSnapshot,
}: Quote): Promise<'valid' | 'invalid' | 'unreachable'> {
  const vatId = customerSnapshot?.ustIdNr ?? ''
  const [, country = '', number = ''] =
    /^([A-Z]{2})([0-9A-Z+*]{2,12})$/.exec(vatId.replace(/[\s.-]/g, '').toUpperCase()) ?? []
  if (!country) return 'invalid'
  try {
    const response = await fetchViaThirdPartyProxy('vies', { country, number })
    if (!response.ok) return 'unreachable'
    const { valid } = (await response.json()) as { valid?: boolean }
    if (!valid) return 'invalid'
  } catch {
    return 'unreachable' // the quote can be sent all the same, and says so
  }
  // Somebody may have typed another id meanwhile.
  updateRecord(
    customerQuotes,
    id,
    (quote): Quote =>
      quote.customerSnapshot?.ustIdNr === vatId ? { ...quote, viesValidatedAt: nowIso() } : quote,
    { isAutomatic: true },
  )
  return 'valid'
}
