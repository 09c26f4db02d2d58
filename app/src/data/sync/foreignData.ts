import { createStore } from 'zustand/vanilla'

/** What has to be settled before anything syncs: the records of this device are not, or may not be, of whoever signed in. */
export type ForeignData =
  | { kind: 'foreign'; name: string; unsent: number; signOut: () => void }
  /** They belong to no account: true takes them along. */
  | { kind: 'unclaimed'; answer: (isTaken: boolean) => void }

/** Held here until the dialog about it is there: on a slow network that comes late. */
export const foreignData = createStore<{ found: ForeignData | null }>(() => ({ found: null }))
