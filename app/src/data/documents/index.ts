// Where papers of a project lie, and of which kind they are.

export { documentsOfCopy } from './documentPaths'
export { getDocumentTypes } from './documentTypes'
export { createLinkRecord, documentHref, findLinkProblem, type LinkProblem } from './linkDocuments'
