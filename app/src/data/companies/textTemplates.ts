import type { InvoiceTemplate } from '@/data/records/invoiceTemplates'
import { generateId } from '@/shared/utils/generateId'
import { nowIso } from '@/shared/utils/plain'
import { stableId } from '@/shared/utils/stableId'

/** The parts of mails and papers, in their order. */
export const templateSlots = [
  'subject',
  'intro',
  'dueDateSentence',
  'paymentTerms',
  'footer',
  'signatureLine',
] as const

/** What a business writes until it finds its own words. Papers say "Sie". */
const standardSlots: Required<NonNullable<InvoiceTemplate['slots']>> = {
  subject: { de: 'Rechnung {{invoiceNumber}}', en: 'Invoice {{invoiceNumber}}' },
  intro: {
    de: 'vielen Dank für Ihren Auftrag. Wir berechnen Ihnen:',
    en: 'Thank you for your order. We invoice you for:',
  },
  dueDateSentence: {
    de: 'Bitte überweisen Sie den Betrag bis zum {{dueDate}}.',
    en: 'Please transfer the amount by {{dueDate}}.',
  },
  paymentTerms: { de: '', en: '' },
  footer: { de: '', en: '' },
  signatureLine: { de: 'Mit freundlichen Grüßen\n{{senderName}}', en: 'Kind regards\n{{senderName}}' },
}

/** What texts may hold in double braces. */
export const templateVariables = [
  'invoiceNumber',
  'invoiceDate',
  'leistungsdatum',
  'dueDate',
  'total',
  'customerName',
  'paymentTermsLabel',
  'senderName',
] as const

/** Stands for the texts of somebody who has written none; two devices that keep it make one. */
export const standardTemplateOf = (companyId?: string | null): InvoiceTemplate => ({
  id: stableId(`standard texts of ${companyId ?? ''}`),
  name: 'Standard',
  isDefault: true,
  ...(companyId && { companyId }),
  slots: standardSlots,
})

export function createStandardTemplate(ownerUid?: string, companyId?: string): InvoiceTemplate {
  const now = nowIso()
  return {
    id: generateId(),
    ownerUid,
    name: 'Standard',
    isDefault: true,
    slots: standardSlots,
    ...(companyId && { companyId }),
    createdAt: now,
    updatedAt: now,
  }
}

/** Exactly one is the default, and there is always one. */
export function removeInvoiceTemplate(
  templates: unknown,
  id: string,
  { ownerUid }: { ownerUid?: string } = {},
): readonly InvoiceTemplate[] {
  const all: readonly InvoiceTemplate[] = Array.isArray(templates) ? templates : []
  const removed = all.find((template) => template.id === id)
  if (!removed) return all
  const rest = all.filter((template) => template !== removed)
  if (!rest.length) return [createStandardTemplate(ownerUid ?? removed.ownerUid, removed.companyId)]
  if (!removed.isDefault) return rest
  const next = rest.reduce((latest, template) =>
    (template.updatedAt ?? '') > (latest.updatedAt ?? '') ? template : latest,
  )
  return rest.map((template) =>
    template === next
      ? { ...template, isDefault: true, updatedAt: nowIso() }
      : { ...template, isDefault: false },
  )
}
