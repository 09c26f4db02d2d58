// Reads gear lists from tables.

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
