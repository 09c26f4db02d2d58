// Reads gear lists from tables, and checks what people upload.

export { mapStatusAlias } from '@/data/projects'

export { assertUploadableImage } from './assertUploadableImage'
export {
  type CsvRow,
  type GroupedImport,
  groupImportedRows,
  hasWholeQuantity,
  type ImportedGearItem,
  mapHeaderAlias,
  parseGearListCsv,
  rowToGearItem,
  supplierTextOf,
} from './csvParser'
export { type GearTable, readGearTable } from './readGearTable'
export { safeStorageExtension, toSafeStorageName } from './safeStorageName'
