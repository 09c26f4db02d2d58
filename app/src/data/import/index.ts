// Reads gear lists from tables, and checks what people upload.

export { mapStatusAlias } from '@/data/projects'
export {
  type CsvRow,
  type GroupedImport,
  groupImportedRows,
  hasWholeQuantity,
  type ImportedGearItem,
  mapHeaderAlias,
  rowToGearItem,
  supplierTextOf,
} from './csvParser'
export { type GearTable, parseGearListCsv } from './parseGearListCsv'
