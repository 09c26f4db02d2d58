import { getRecords, subscribeToChanges } from '@/core/records'
import { cashBookEntries } from '@/data/records/cashBookEntries'
import { cashRegisters } from '@/data/records/cashRegisters'
import { expenses } from '@/data/records/expenses'
import { invoices } from '@/data/records/invoices'
import { translatePlural } from '@/i18n'
import { eventBus } from '@/shared/services/eventBus'
import { reportWarn } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { whenIdle } from '@/shared/utils/whenIdle'

/** A document arrives with its own entry, only not always at once: what is written too early has two numbers. */
const pause = 5000
const watched: readonly string[] = [cashBookEntries.key, expenses.key, invoices.key]

/** Nothing of this is loaded for people without a till. */
export default function startCashBook(): void {
  let isFollowing = false
  let timer: ReturnType<typeof setTimeout> | undefined
  const quietly = (work: () => Promise<void>) =>
    void work().catch((error: unknown) =>
      // The next start, or the next change from elsewhere, tries again.
      reportWarn({ message: 'The cash book was not looked through', error, source: 'startCashBook' }),
    )
  const check = () => {
    clearTimeout(timer)
    timer = setTimeout(() => quietly(async () => (await import('@/core/cashbook')).checkCashBook()), pause)
  }
  const start = () => {
    if (isFollowing || !getRecords(cashRegisters).length) return
    isFollowing = true
    quietly(async () => (await import('@/core/cashbook')).followDocuments())
    check()
  }
  subscribeToChanges((changes, { received }) => {
    if (changes.some(({ key }) => key === cashRegisters.key)) start()
    if (received && isFollowing && changes.some(({ key }) => watched.includes(key))) check()
  })
  eventBus.subscribe('gobd:cashbook-resurrected', ({ entries }) =>
    showToast({
      type: 'warning',
      message: translatePlural('kassenbuch.kept', entries.length, {
        one: '{count} locked cash entry was about to be lost, and stays.',
        other: '{count} locked cash entries were about to be lost, and stay.',
      }),
    }),
  )
  whenIdle(start)
}
