import type { NamedPaper, PaperKind } from '@/data/erasure'
import type { TranslatePlural } from '@/i18n'

export interface PaperGroup {
  kind: PaperKind
  freeYear: number | undefined
  count: number
  /** The first few: nobody reads a hundred. */
  numbers: string[]
}

const mostNumbers = 6

/** Papers of one kind that may go in the same year stand in one line, the earliest first. */
export function groupPapers(papers: readonly NamedPaper[]): PaperGroup[] {
  const groups = new Map<string, PaperGroup>()
  for (const { kind, freeYear, number } of papers) {
    const key = `${freeYear} ${kind}`
    const group = groups.get(key) ?? { kind, freeYear, count: 0, numbers: [] }
    group.count++
    if (number && group.numbers.length < mostNumbers) group.numbers.push(number)
    groups.set(key, group)
  }
  return [...groups.values()].sort((a, b) => (a.freeYear ?? 0) - (b.freeYear ?? 0))
}

export function countPapers(kind: PaperKind, count: number, tPlural: TranslatePlural): string {
  switch (kind) {
    case 'invoice':
      return tPlural('contacts.paper.invoice', count, { one: '{count} invoice', other: '{count} invoices' })
    case 'receipt':
      return tPlural('contacts.paper.receipt', count, { one: '{count} receipt', other: '{count} receipts' })
    case 'quote':
      return tPlural('contacts.paper.quote', count, { one: '{count} quote', other: '{count} quotes' })
    case 'orderConfirmation':
      return tPlural('contacts.paper.confirmation', count, {
        one: '{count} order confirmation',
        other: '{count} order confirmations',
      })
    case 'deliveryNote':
      return tPlural('contacts.paper.deliveryNote', count, {
        one: '{count} delivery note',
        other: '{count} delivery notes',
      })
    case 'contract':
      return tPlural('contacts.paper.contract', count, {
        one: '{count} contract',
        other: '{count} contracts',
      })
    case 'subRental':
      return tPlural('contacts.paper.subRental', count, {
        one: '{count} sub-rental',
        other: '{count} sub-rentals',
      })
  }
}
