import type { Product } from '@/data/records/products'
import { buildCsv, spreadsheetForm } from '@/shared/utils/io/buildCsv'
import { assertUnit } from '../closedLists'
import { cleanCell } from './cleanCell'
import { type CellFault, listed, numberOf, RowError } from './importLines'
import { parseCsvWithFigures, unreadColumns } from './parseCsvStrict'

const columns = [
  'nameDe',
  'nameEn',
  'sku',
  'defaultUnit',
  'defaultUnitPrice',
  'defaultTaxRate',
  'defaultDescription',
  'archived',
] as const

/** What a new product is as long as nobody says more. */
export const newProduct = {
  nameEn: '',
  sku: '',
  defaultUnit: 'pcs',
  defaultUnitPrice: 0,
  defaultTaxRate: 19,
  defaultDescription: '',
  archived: false,
}

export function writeProductsCsv(products: readonly Product[], locale?: string): string {
  const { separator, figure } = spreadsheetForm(locale)
  const cellOf = (value: unknown) => (typeof value === 'number' ? figure(value) : value)
  return buildCsv(
    columns,
    products.map((product) => columns.map((column) => cellOf(product[column]))),
    { separator },
  )
}

/**
 * What a row says of a product: a column that the file lacks changes nothing. An empty rate is null: which one is usual
 * depends on the business.
 */
export type ImportedProduct = Partial<Omit<Product, 'id' | 'defaultTaxRate'>> &
  Pick<Product, 'nameDe'> & { defaultTaxRate?: number | null }

export interface ProductImport {
  products: ImportedProduct[]
  errors: (CellFault & { row: number })[]
  /** Headings of columns that say something, and that nobody has read. */
  unread: string[]
}

/** Throws for a file that is no such table; single rows with faults are told and left out. */
export function readProductsCsv(text: string): ProductImport {
  const table = parseCsvWithFigures(text, ['defaultUnitPrice'])
  const { headers, rows } = table
  if (!headers.includes('nameDe')) throw new Error('nameDe')
  const result: ProductImport = { products: [], errors: [], unread: unreadColumns(table, columns) }
  rows.forEach((row, index) => {
    try {
      const textOf = (column: string) => cleanCell(row[column])
      const nameDe = textOf('nameDe')
      if (!nameDe) throw new RowError('nameDe', 'nameDe is required', 'missing')
      const read: ImportedProduct = {
        nameDe,
        nameEn: textOf('nameEn'),
        sku: textOf('sku'),
        defaultUnit: listed('defaultUnit', textOf('defaultUnit') || newProduct.defaultUnit, assertUnit),
        defaultUnitPrice: numberOf(row, 'defaultUnitPrice') ?? newProduct.defaultUnitPrice,
        defaultTaxRate: numberOf(row, 'defaultTaxRate'),
        defaultDescription: textOf('defaultDescription'),
        // Spreadsheets write it in their own way once somebody has saved the table.
        archived: /^(?:true|wahr)$/i.test(textOf('archived')),
      }
      const said = Object.entries(read).filter(([column]) => headers.includes(column))
      result.products.push({ ...Object.fromEntries(said), nameDe })
    } catch (error) {
      if (!(error instanceof RowError)) throw error
      const { field, reason, allowed } = error
      result.errors.push({ row: index + 1, field, reason, allowed })
    }
  })
  return result
}
