import { createContext, useContext } from 'react'

interface ShownDocument {
  /** Below the folder `docs`: links inside the document are relative to it. */
  path: string
  /** From its front matter. */
  lastUpdated?: unknown
  version?: unknown
}

export const DocumentContext = createContext<ShownDocument>({ path: '' })
export const useShownDocument = () => useContext(DocumentContext)
