import { createContext } from 'react'

/** Whether the fields around save each letter: then Escape leaves them, and takes nothing back. */
export const SavesAtOnce = createContext(false)
