import { createContext } from 'react'

/** Keeps the form around it from being saved, until the answer is called. */
export const FormHold = createContext<() => () => void>(() => () => {})
