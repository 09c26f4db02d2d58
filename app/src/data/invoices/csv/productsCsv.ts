import type { Product } from '@/data/records/products'
import { buildCsv } from '@/shared/utils/io/buildCsv'
import { LINE_UNITS } from '../closedLists'
import { cleanCell } from './cleanCell'
import { parseCsvStrict, readCsvNumber } from './parseCsvStrict'

const columns = [
  ...(['nameDe', 'nameEn', 'sku', 'defaultUnit'] as const),
  ...(['defaultUnitPrice', 'defaultTaxRate', 'defaultDescription', 'archived'] as const),
] as const

export const writeProductsCsv = (products: readonly Product[]): string =>
  buildCsv(
    columns,
    products.map((product) => columns.map((column) => product[column])),
  )

export interface ProductImport {
  products: Omit<Product, 'id'>[]
  errors: { row: number; message: string }[]
}

/** Throws for a file that is no such table; single rows with faults are told and left out. */
export function readProductsCsv(text: string): ProductImport {
  const { headers, rows } = parseCsvStrict(text)
  if (!headers.includes('nameDe')) throw new Error('nameDe')
  const result: ProductImport = { products: [], errors: [] }
  rows.forEach((row, index) => {
    try {
      const textOf = (column: string) => cleanCell(row[column])
      const nameDe = textOf('nameDe')
      if (!nameDe) throw new Error('nameDe is required')
      const unit = textOf('defaultUnit') || 'pcs'
      if (!LINE_UNITS.some((known) => known === unit)) throw new Error(`defaultUnit: ${unit}`)
      result.products.push({
        nameDe,
        nameEn: textOf('nameEn'),
        sku: textOf('sku'),
        defaultUnit: unit,
        defaultUnitPrice: readCsvNumber(row.defaultUnitPrice, 'defaultUnitPrice') ?? 0,
        defaultTaxRate: readCsvNumber(row.defaultTaxRate, 'defaultTaxRate') ?? 19,
        defaultDescription: textOf('defaultDescription'),
        archived: textOf('archived') === 'true',
      })
    } catch (error) {
      result.errors.push({ row: index + 1, message: error instanceof Error ? error.message : String(error) })
    }
  })
  return result
}
