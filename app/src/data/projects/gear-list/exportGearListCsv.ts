import { roundMoney } from '@common/money'
import { buildCsv } from '@/shared/utils/io/buildCsv'
import type { Project } from '@/types'

const header = ['Category', 'Item Name', 'Quantity', 'Provider', 'Unit Price', 'Total', 'Notes']

/** A number, or a text that holds one; anything else counts as nothing. */
const amount = (value: unknown, fallback: number): number => {
  if (value === undefined || value === null || value === '') return fallback
  const number = Number(value)
  return Number.isFinite(number) ? number : fallback
}

/**
 * The permanent gear list as a table for spreadsheets. German ones part cells by semicolons, and take "19.99" for
 * a day in September.
 */
export function exportGearListCsv(project: Pick<Project, 'categories'>, locale = 'en'): string {
  const isGerman = locale.startsWith('de')
  const money = (value: number) => (isGerman ? `${value}`.replace('.', ',') : value)
  const rows = project.categories.flatMap(({ name, items }) =>
    items.map((item) => {
      const quantity = amount(item.quantity, 1)
      const price = amount(item.price ?? item.unitPrice, 0)
      return [
        name || 'Uncategorized',
        item.name ?? '',
        quantity,
        item.provider || item.rentalHouse || '',
        money(price),
        money(roundMoney(quantity * price)),
        item.notes ?? '',
      ]
    }),
  )
  return buildCsv(header, rows, isGerman ? { separator: ';' } : undefined)
}
