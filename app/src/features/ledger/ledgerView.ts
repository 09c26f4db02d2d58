import type { ReactNode } from 'react'
import type { ListViews } from '@/shared/components/ListPage'
import type { Ledger } from './useLedger'

/** What each part of the books gets from its page. */
export interface LedgerViewProps {
  ledger: Ledger
  /** Views that lead to the other parts of the ledger. */
  parts: ListViews<'reports' | 'journal' | 'accounts'>
  /** The switch that leads to other years. */
  year: ReactNode
  title: string
}
