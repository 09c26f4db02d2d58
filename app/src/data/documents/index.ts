export { deleteCloudCopies, fetchCloudCopy, queueCloudCopy } from './cloudCopies'
export {
  acceptedDocuments,
  copyDocumentFiles,
  DocumentError,
  deleteFromLocalStorage,
  loadFromLocalStorage,
  validateDocumentFile,
} from './documentFiles'
export { documentFolderOf, documentsOfCopy } from './documentPaths'
export { getDocumentTypes } from './documentTypes'
export { createLinkRecord, documentHref, findLinkProblem, type LinkProblem } from './linkDocuments'
export { addDocument, deleteDocument, uploadNewVersion } from './projectDocumentService'
