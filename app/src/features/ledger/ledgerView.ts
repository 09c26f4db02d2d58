import type { ReactNode } from 'react'
import type { ListViews } from '@/shared/components/ListPage'
import type { Ledger } from './useLedger'

/** What each part of the books gets from its page. */
export interface LedgerViewProps {
  ledger: Ledger
  /** Lead to the other parts. */
  parts: ListViews<'reports' | 'journal' | 'accounts'>
  /** Leads to the other years. */
  year: ReactNode
  title: string
}
