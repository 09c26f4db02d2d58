// How the texts of documents come to the device. The build puts them where the viewer looks for them.

/** Below `app/dist`. For developers and operators: the service worker keeps it once somebody opened the viewer. */
export const togetherFile = 'tools/documents.json'
/** The folder with a file for each document. The viewer keeps these files itself. */
export const singleFolder = 'data/documents'

const longest = 200_000 // letters

/** Guides for users belong to the application: each is a module of its own. */
export const isGuide = (path: string) => path.startsWith('user/')
export const isFeatureDocument = (path: string) => path.startsWith('features/')
export const isLong = (text: string) => text.length > longest
export const isFetchedAlone = (path: string, text: string) => isFeatureDocument(path) || isLong(text)
