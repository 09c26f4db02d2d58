import { createContext, useContext } from 'react'

interface ShownDocument {
  /** The path below the folder `docs`: links inside the document are relative to it. */
  path: string
  /** The date in the document's front matter. */
  lastUpdated?: unknown
  version?: unknown
  /** The document's text as it is written. */
  content?: string
}

export const DocumentContext = createContext<ShownDocument>({ path: '' })
/** What somebody searches for within the document. */
export const SearchedContext = createContext('')

/** Guides tell people what to press; the others are for developers and operators. */
export const isGuide = ({ path }: ShownDocument) => path.startsWith('user/')

export const useShownDocument = () => useContext(DocumentContext)
