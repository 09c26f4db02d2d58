import type { Invoice, InvoiceLineItem } from '@/data/records/invoices'
import { stableId } from '@/shared/utils/stableId'

/**
 * Lines for an invoice, with ids that follow from what they say. Two devices that add the same to one draft without a
 * network add it once: else the joined draft had it twice.
 */
export function withDerivedIds(
  lines: readonly InvoiceLineItem[],
  present: readonly InvoiceLineItem[] = [],
): InvoiceLineItem[] {
  const taken = new Set(present.map(({ id }) => id))
  return lines.map((line) => {
    const { sourceRef, description, quantity, unitPrice, taxRate } = line
    const says = JSON.stringify([sourceRef?.kind, sourceRef?.id, description, quantity, unitPrice, taxRate])
    const idOf = (count: number) => stableId(`line ${count} ${says}`)
    let count = 0
    while (taken.has(idOf(count))) count++
    const id = idOf(count)
    taken.add(id)
    return { ...line, id }
  })
}

/** Lines for the invoice of another project, as where that bills the jobs of a month, say which one they are of. */
export const linesOfProject = (
  lines: readonly InvoiceLineItem[],
  linkedProjectId: string | null | undefined,
  invoice: Pick<Invoice, 'linkedProjectId'>,
): readonly InvoiceLineItem[] =>
  linkedProjectId && linkedProjectId !== invoice.linkedProjectId
    ? lines.map((line) => ({ ...line, linkedProjectId }))
    : lines

/** The lines of a draft with more below them. */
export const withMoreLines = (
  present: readonly InvoiceLineItem[],
  more: readonly InvoiceLineItem[],
): InvoiceLineItem[] =>
  [...present, ...withDerivedIds(more, present)].map((line, index) => ({ ...line, position: index + 1 }))
