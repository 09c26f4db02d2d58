export { documentsOfCopy } from './documentPaths'
export { getDocumentTypes } from './documentTypes'
export { createLinkRecord, documentHref, findLinkProblem, type LinkProblem } from './linkDocuments'
