/*
 * Turns a fault in an imported cell into a sentence that names the column and says what is wrong
 * with it. Names that differ from the table's are exchanged first.
 */
import type { CellFault } from '@/data/invoices'
import type { Translate } from '@/i18n'

/** Checks of whole invoices call some columns otherwise than the table. */
const columnNames: Readonly<Record<string, string>> = {
  'globalDiscount.value': 'globalDiscountPercent',
  'skonto.percent': 'skontoPercent',
  'skonto.withinDays': 'skontoDays',
}

/** What is wrong with a cell of an imported table. Columns are called as in the file. */
export function wordCellFault(t: Translate, { field, reason, allowed }: CellFault): string {
  // `skonto.percent` becomes `skontoPercent`, while `nameDe`, which isn't mapped, stays as it is.
  const column = columnNames[field] ?? field
  // There is no default: under strict checks a new reason without a case fails to compile, as the
  // function must return a string.
  switch (reason) {
    case 'missing':
      return t('invoices.import.fault.missing', '“{column}” is empty', { column })
    case 'noNumber':
      return t('invoices.import.fault.number', '“{column}” is no number', { column })
    case 'noDate':
      return t('invoices.import.fault.date', '“{column}” is no date', { column })
    case 'noCountry':
      return t('invoices.import.fault.country', '“{column}” takes two letters, such as DE', { column })
    case 'notListed': {
      // Without `allowed` the sentence still comes, with nothing after its colon.
      const words = allowed?.join(', ') ?? ''
      return t('invoices.import.fault.listed', '“{column}” takes one of these: {words}', { column, words })
    }
    case 'outOfRange':
      return t('invoices.import.fault.range', '“{column}” is too small or too large', { column })
    case 'twice':
      return t('invoices.import.fault.twice', 'another row has the same “{column}”', { column })
    case 'noInvoice':
      return t('invoices.import.fault.orphan', 'no invoice has this “{column}”', { column })
  }
}
