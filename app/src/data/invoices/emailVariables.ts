import type { Invoice } from '@/data/records/invoices'
import { formatCurrency } from '@/shared/utils/currency'
import { isNumber } from '@/shared/utils/plain'

interface Sender {
  companyName?: string | null
  name?: string | null
  email?: string | null
}

/** What texts of a mail or paper can name in double braces, such as "{{dueDate}}". */
export function invoiceEmailVariables(
  invoice: Invoice | null | undefined,
  sender: Sender = {},
): Record<string, string> {
  if (!invoice) return {}
  const { customerSnapshot, currency = 'EUR', total } = invoice
  const { leistungsdatumStart: start, leistungsdatumEnd: end } = invoice
  return {
    customerName: customerSnapshot?.name ?? '',
    invoiceNumber: invoice.invoiceNumber ?? '',
    invoiceDate: invoice.invoiceDate ?? '',
    dueDate: invoice.dueDate ?? '',
    total: isNumber(total) ? formatCurrency(total, currency ?? 'EUR') : '',
    currency,
    projectName: invoice.linkedSourceNameSnapshot ?? '',
    leistungsdatum: start && end && start !== end ? `${start} – ${end}` : (start ?? end ?? ''),
    senderName: sender.companyName || sender.name || '',
    senderEmail: sender.email ?? '',
    paymentTermsLabel: invoice.paymentTermsPreset ?? '',
  }
}

/** Puts values in place of their names. What nobody knows stays, so that its writer sees the slip. */
export const fillVariables = (text: string, variables: Readonly<Record<string, string>>): string =>
  text.replace(/\{\{\s*(\w+)\s*\}\}/g, (whole, name: string) =>
    Object.hasOwn(variables, name) ? (variables[name] ?? '') : whole,
  )
