import { createContext } from 'react'

/**
 * Whether somebody may only read what is shown here, such as a viewer of a shared project. Fields know it by
 * themselves; buttons that change something say `data-edits`, entries of menus and steps of a page `edits`.
 */
export const ReadOnly = createContext(false)
