/*
 * Has recurring expenses written as drafts when the component mounts and again when the day
 * changes, and says in a toast how many there were. With a count of 0 nothing is shown.
 */
import { useEffect } from 'react'
import { writeDueExpenses } from '@/core/expenses'
import { translatePlural } from '@/i18n'
import { useToday } from '@/shared/hooks/ui/useToday'
import { reportError } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'

async function write(today: string) {
  const count = await writeDueExpenses(today)
  if (count) {
    showToast({
      type: 'success',
      message: translatePlural('expenses.recurring.written', count, {
        one: '{count} recurring expense is ready as a draft',
        other: '{count} recurring expenses are ready as drafts',
      }),
    })
  }
}

/** Whoever opens the list finds the drafts that have come due. */
export function useDueExpenses(): void {
  const today = useToday()
  useEffect(() => {
    // An effect cannot wait for a promise, so a failure has to be caught here; it is reported
    // without a message on the screen.
    write(today).catch((error: unknown) =>
      reportError({ message: 'Recurring expenses were not written', error, source: 'useDueExpenses' }),
    )
  }, [today])
}
