import { useEffect, useMemo } from 'react'
import { loadRecords, useIfLoaded } from '@/core/records'
import { receiptTexts } from '@/data/records/receiptTexts'
import { reportWarn } from '@/shared/services/logger'
import { whenIdle } from '@/shared/utils/whenIdle'
import { createExpenseSearch } from './searchExpenses'

/** Finds by vendor and number at once, and by the words on receipts as soon as they are read. */
export function useExpenseSearch() {
  const texts = useIfLoaded(receiptTexts)
  useEffect(
    () =>
      whenIdle(() =>
        loadRecords(receiptTexts).catch((error: unknown) =>
          reportWarn({
            message: 'The words on receipts are not searched',
            error,
            source: 'useExpenseSearch',
          }),
        ),
      ),
    [],
  )
  return useMemo(() => createExpenseSearch(texts), [texts])
}
