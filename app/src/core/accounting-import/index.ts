// Brings in books of another program, and takes them back.

export { attachPapers, findPaperMatches } from './papers'
export { type ImportFile, type ImportPlan, planImport } from './planImport'
export { runImport } from './runImport'
export {
  knownCategories,
  knownMapping,
  rememberCategories,
  rememberMapping,
  useImportBatches,
} from './settings'
export { undoImportBatch } from './undoImportBatch'
