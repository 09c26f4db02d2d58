import { createStore } from 'zustand/vanilla'

/** What a person has to settle before anything syncs: records of this device may not belong to their account. */
export type ForeignData =
  | { kind: 'foreign'; name: string; unsent: number; signOut: () => void }
  /** The records belong to no account; true takes them into the one that signed in. */
  | { kind: 'unclaimed'; answer: (isTaken: boolean) => void }

/** Keeps the question until its dialog has loaded, which takes a while on a slow network. */
export const foreignData = createStore<{ found: ForeignData | null }>(() => ({ found: null }))
