/*
 * Shows how many invoices of the current company scope are overdue. The loaded invoices pass
 * through the scope and lose their deleted ones, then their open amounts are worked out and sumUp
 * counts what is late today. Until the invoices are loaded, an empty list is counted and the
 * number is zero.
 */
import { useMemo } from 'react'
import { useCompanyScope } from '@/core/companies'
import { useIfLoaded } from '@/core/records'
import { openAmountsOf } from '@/data/invoices'
import { type Invoice, invoices } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { AttentionCount } from '@/shared/components/AttentionCount'
import { useToday } from '@/shared/hooks/ui/useToday'
import { sumUp } from './parts'

/**
 * One shared empty list: a new one on each render would change `all` and make the memo count
 * again.
 */
const none: readonly Invoice[] = []

/** In the list of accounting: what customers should have paid by now. Nobody waits for the invoices to be read. */
export default function OverdueCount() {
  const { tPlural } = useTranslation()
  const today = useToday()
  const { scope } = useCompanyScope()
  const all = useIfLoaded(invoices) ?? none
  const { overdue } = useMemo(() => {
    const own = scope(all).filter(({ deleted }) => !deleted)
    return sumUp(own, { open: openAmountsOf(own), today }).counts
  }, [scope, all, today])
  return (
    <AttentionCount
      count={overdue}
      label={tPlural('invoices.list.overdueCount', overdue, {
        one: '{count} invoice is overdue',
        other: '{count} invoices are overdue',
      })}
    />
  )
}
