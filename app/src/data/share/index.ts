// Takes in files that other applications share with this one.

export { sniffMimeType } from '@common/fileType'
export type { SharedDocument } from '@/data/records/sharedDocuments'
export { classifySharedFile, safeMimeType, validateSharedFile } from './fileKinds'
export {
  deferToInbox,
  deleteInboxFile,
  readSharedDocument,
  toSharedDocument,
} from './inbox'
export {
  type IncomingItem,
  type IntakeResult,
  intakeSharedFiles,
  type RejectedItem,
  takeAnnouncedBatch,
} from './intakeSharedFiles'
export {
  type CallSheetTarget,
  routeSharedFile,
  routeVendorBill,
  type ShareCategory,
  type ShareHandles,
  type ShareTarget,
  shareCategories,
} from './routers'
export { shareInboxService } from './shareInboxService'
export {
  listStagedFiles,
  readShareBatch,
  removeStagedFile,
  type StagedFile,
  stageSharedFiles,
} from './shareStaging'
