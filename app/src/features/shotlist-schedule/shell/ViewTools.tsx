import { createContext, type ReactNode, useContext } from 'react'
import { createPortal } from 'react-dom'

export const ViewToolsContext = createContext<HTMLElement | null>(null)

/** What a view offers, at the end of the line with the sub-tabs: a search, one or two buttons, and "…". */
export function ViewTools({ children }: { children: ReactNode }) {
  const line = useContext(ViewToolsContext)
  return line && createPortal(children, line)
}
