import { invoiceOfHeader } from '@/data/ai'
import { getCurrentUid } from '@/data/auth'
import type { Changes } from '@/data/changes'
import { extractIban } from '@/data/companies'
import { type ExternalReading, readExternalInvoice, takenOverAs } from '@/data/dunning'
import { parseEInvoice } from '@/data/e-invoices'
import { detectEInvoiceDirection, openAmountOf } from '@/data/invoices'
import { invoices } from '@/data/records/invoices'
import type { ExternalDunningInvoice } from '@/data/records/preference-sections/externalDunningInvoices'
import { preferences } from '@/data/records/preferences'
import { generateId } from '@/shared/utils/generateId'
import { nowIso } from '@/shared/utils/plain'
import { aiIntegration, readPaperText } from '../ai'
import { getIssuer } from '../companies'
import { belongsToActive, stampActive } from '../companies/scopeNow'
import { getLoaded, inOneStep, updateSingle } from '../records'
import { editExternal } from './dunned'

type Fields = Omit<ExternalDunningInvoice, 'id'>

/** Takes an invoice of another program into the worklist, and answers its id. */
export function addExternal(fields: Fields): string {
  const external = stampActive<ExternalDunningInvoice>({ ...fields, id: generateId() })
  updateSingle(preferences, (own) => ({
    ...own,
    externalDunningInvoices: [...(own.externalDunningInvoices ?? []), external],
  }))
  return external.id
}

/** What is known of an invoice whose number somebody types, once the books of its program were taken over. */
export function readTakenOver(invoiceNumber: string): Partial<Fields> {
  const own = getLoaded(invoices).filter(belongsToActive)
  const invoice = takenOverAs(invoiceNumber, own)
  if (!invoice) return {}
  const { name, email, customerType, street, postalCode, city, countryCode } = invoice.customerSnapshot ?? {}
  const known: Partial<Fields> = {
    customerName: name,
    customerEmail: email,
    customerType,
    street,
    postalCode,
    city,
    countryCode,
    amountGross: openAmountOf(invoice, own),
    currency: invoice.currency,
    invoiceDate: invoice.invoiceDate ?? undefined,
    dueDate: invoice.dueDate ?? undefined,
  }
  return Object.fromEntries(Object.entries(known).filter(([, value]) => value))
}

export const payExternal = (id: string, description: string): Changes =>
  inOneStep(() => editExternal(id, { paidAt: nowIso() }), { description })

export const deleteExternal = (id: string, description: string): Changes =>
  inOneStep(
    () =>
      updateSingle(preferences, (own) => ({
        ...own,
        externalDunningInvoices: (own.externalDunningInvoices ?? []).filter((one) => one.id !== id),
      })),
    { description },
  )

const bare = (text: string | null | undefined) => (text ?? '').replace(/\s/g, '').toUpperCase()

/** What our own invoice says of itself; a bill that names another account, and not ours, is somebody else's. */
async function readPaper(file: Blob) {
  const [{ extractReceiptFields }, text] = await Promise.all([import('@/data/scanner'), readPaperText(file)])
  if (text === null) return { ok: false }
  const { iban, name } = getIssuer()
  if (iban && extractIban(text) && !bare(text).includes(bare(iban))) return { ok: false, error: 'not-ours' }
  const { amount, currency, date, receiptNumber } = extractReceiptFields(text, { ownNames: [name] })
  const said = aiIntegration.isReady ? await aiIntegration.extractInvoice({ text }) : null
  const record = {
    ...(amount && { total: amount.value }),
    ...(currency && { currency: currency.value }),
    ...(date && { invoiceDate: date.value }),
    ...(receiptNumber && { invoiceNumber: receiptNumber.value }),
    ...(said && invoiceOfHeader(said)),
  }
  return { ok: Object.keys(record).length > 0, record }
}

/** Reads a bill that was written elsewhere: as an e-invoice, else by what stands on its paper. */
export async function readBill(file: File): Promise<ExternalReading> {
  const { name, ustIdNr } = getIssuer()
  return readExternalInvoice(
    { bytes: await file.arrayBuffer(), file, mimeType: file.type },
    { ownerUid: getCurrentUid() },
    {
      parseEInvoice: (bytes, options) =>
        parseEInvoice(bytes, {
          ...options,
          isOurs(document) {
            const { seller, suggested } = detectEInvoiceDirection({
              ...document,
              own: { name, vatId: ustIdNr },
            })
            const isStranger = !!ustIdNr && !!seller.vatId && suggested !== 'issued-by-us'
            return suggested !== 'received' && !isStranger
          },
        }),
      buildInvoiceDraft: () => readPaper(file),
    },
  )
}
