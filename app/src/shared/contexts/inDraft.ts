import { createContext } from 'react'

/** Inside a form that asks before typed text is lost: Escape then belongs to the form, not to the field. */
export const InDraft = createContext(false)
