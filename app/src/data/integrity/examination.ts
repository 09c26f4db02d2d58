import type { AppState } from '@/types'

/** One problem, what would be done about it, and what the log says once that is done. */
export interface Finding {
  issue: string
  repair: string
  log: string
}

/** What is wrong with a state, and the state with that mended. Unharmed records stay the same objects. */
export interface Examination {
  findings: Finding[]
  repaired: AppState
}
