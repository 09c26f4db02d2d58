/** Written by the build: `app/build/documents.ts`. */
declare module 'virtual:documents' {
  export const documents: readonly import('./listDocuments').ListedDocument[]
  /** What the groups of feature documents are called, by their areas. */
  export const areaTitles: Readonly<Record<string, string>>
}
