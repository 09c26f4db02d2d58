import { roundMoney } from '@common/money'
import { buildCsv, spreadsheetForm } from '@/shared/utils/io/buildCsv'
import type { Project } from '@/types'
import { nameWithDays } from './dayRemark'

const header = ['Category', 'Item Name', 'Quantity', 'Provider', 'Unit Price', 'Total', 'Notes']

/** A number, or a text that holds one; anything else counts as nothing. */
const amount = (value: unknown, fallback: number): number => {
  if (value === undefined || value === null || value === '') return fallback
  const number = Number(value)
  return Number.isFinite(number) ? number : fallback
}

/**
 * The gear list as a table for spreadsheets, with what comes for some days only at its end. Without a price both of its cells
 * stay empty: a 0 reads as "free".
 */
export function exportGearListCsv(
  { categories, temporaryGear = [] }: Pick<Project, 'categories'> & Partial<Pick<Project, 'temporaryGear'>>,
  locale = 'en',
): string {
  const { separator, figure } = spreadsheetForm(locale)
  const rows = [...categories, ...temporaryGear].flatMap((category) =>
    category.items.map((item) => {
      const quantity = amount(item.quantity, 1)
      const price = amount(item.price ?? item.unitPrice, Number.NaN)
      const money = (value: number) => (Number.isNaN(value) ? '' : figure(roundMoney(value)))
      return [
        nameWithDays(category),
        item.name ?? '',
        quantity,
        item.provider || item.rentalHouse || '',
        money(price),
        money(quantity * price),
        item.notes ?? '',
      ]
    }),
  )
  return buildCsv(header, rows, { separator })
}
