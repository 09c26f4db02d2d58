export { assertUploadableImage } from './assertUploadableImage'
export {
  type CsvRow,
  exceedsCsvLimits,
  type GroupedImport,
  groupImportedRows,
  type ImportedGearItem,
  mapHeaderAlias,
  mapStatusAlias,
  parseGearListCsv,
  rowToGearItem,
} from './csvParser'
export { safeStorageExtension, toSafeStorageName } from './safeStorageName'
