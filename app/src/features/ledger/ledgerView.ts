import type { ReactNode } from 'react'
import type { Ledger } from './useLedger'

/** What each part of the books gets from its page. */
export interface LedgerViewProps {
  ledger: Ledger
  /** Lead to the other parts and years. */
  tabs: ReactNode
  title: string
}
