import { roundMoney } from '@common/money'
import { formatDate, formatDateSpan } from '@/shared/utils/dates'
import { buildCsv, spreadsheetForm } from '@/shared/utils/io/buildCsv'
import type { Category, Project } from '@/types'

const header = ['Category', 'Item Name', 'Quantity', 'Provider', 'Unit Price', 'Total', 'Notes']

/** A number, or a text that holds one; anything else counts as nothing. */
const amount = (value: unknown, fallback: number): number => {
  if (value === undefined || value === null || value === '') return fallback
  const number = Number(value)
  return Number.isFinite(number) ? number : fallback
}

/** Gear that comes for some days says for which, and for which camera. */
function titleOf({ name, dateMode, specificDates = [], startDate, endDate, packageCardLabel }: Category) {
  const days =
    dateMode === 'specific' ? specificDates.map(formatDate).join(', ') : formatDateSpan(startDate, endDate)
  const remark = [days, packageCardLabel].filter(Boolean).join(', ')
  return `${name || 'Uncategorized'}${remark && ` (${remark})`}`
}

/** The gear list as a table for spreadsheets, with what comes for some days only at its end. */
export function exportGearListCsv(
  { categories, temporaryGear = [] }: Pick<Project, 'categories'> & Partial<Pick<Project, 'temporaryGear'>>,
  locale = 'en',
): string {
  const { separator, figure: money } = spreadsheetForm(locale)
  const rows = [...categories, ...temporaryGear].flatMap((category) =>
    category.items.map((item) => {
      const quantity = amount(item.quantity, 1)
      const price = amount(item.price ?? item.unitPrice, 0)
      return [
        titleOf(category),
        item.name ?? '',
        quantity,
        item.provider || item.rentalHouse || '',
        money(price),
        money(roundMoney(quantity * price)),
        item.notes ?? '',
      ]
    }),
  )
  return buildCsv(header, rows, { separator })
}
