import { getLoaded, loadRecords, subscribeToChanges, whenCaughtUp } from '@/core/records'
import { type Invoice, invoices } from '@/data/records/invoices'
import { subscribeToClock } from '@/shared/hooks/ui/useNow'
import { reportWarn } from '@/shared/services/logger'
import { getSetting, setSetting } from '@/shared/services/settings'
import { toIsoDay } from '@/shared/utils/dates'

const settingKey = 'dunning_looked_through'

/** Tells once a day that letters are due. All invoices are read for it, so it is seldom; nothing is ever sent. */
async function look(): Promise<void> {
  const dateToken = toIsoDay()
  if (document.hidden || getSetting(settingKey, '') === dateToken) return
  setSetting(settingKey, dateToken)
  await Promise.all([loadRecords(invoices), whenCaughtUp()])
  if (!getLoaded(invoices).length) return
  const [{ countDueNow }, { notifyDunningDue }] = await Promise.all([
    import('@/core/dunning'),
    import('@/data/notifications/factories'),
  ])
  const count = countDueNow(dateToken)
  if (count) await notifyDunningDue({ count, dateToken })
}

/** The stages of an invoice's letters; withdrawn ones don't count. */
const stagesOf = ({ mahnungen = [] }: Invoice) =>
  mahnungen.flatMap(({ stage, withdrawn }) => (withdrawn ? [] : stage))

const settled: readonly unknown[] = ['paid', 'cancelled']
const wasSettled = (before: Invoice, after: Invoice) =>
  settled.includes(after.status) && !settled.includes(before.status)

/** What was told of a letter is done once it was withdrawn, or its invoice needs none any more. */
async function forgetLetters(before: Invoice, after: Invoice): Promise<void> {
  const standing = wasSettled(before, after) ? [] : stagesOf(after)
  const done = stagesOf(before).filter((stage) => !standing.includes(stage))
  if (!done.length) return
  const { notificationCenterService } = await import('@/data/notifications')
  await notificationCenterService.markAllAsRead(
    ({ type, metadata }) =>
      type === 'mahnung_issued' && metadata.invoiceId === after.id && done.includes(Number(metadata.stage)),
  )
}

/** That letters are due is done once the last one is written, or its invoice paid. */
async function forgetDue(): Promise<void> {
  await loadRecords(invoices)
  const [{ countDueNow }, { notificationCenterService }] = await Promise.all([
    import('@/core/dunning'),
    import('@/data/notifications'),
  ])
  if (countDueNow(toIsoDay())) return
  await notificationCenterService.markAllAsRead(({ type }) => type === 'dunning_due')
}

export default function tellOfDunning(): void {
  subscribeToChanges((changes) => {
    let mayBeDone = false
    for (const { key, before, after } of changes) {
      if (key !== invoices.key || !before || !after) continue
      const was = before as Invoice
      const is = after as Invoice
      void forgetLetters(was, is)
      mayBeDone ||= wasSettled(was, is) || stagesOf(is).length > stagesOf(was).length
    }
    if (mayBeDone) void forgetDue()
  })
  const start = () =>
    void look().catch((error: unknown) =>
      reportWarn({ message: 'Late invoices were not looked through', error, source: 'tellOfDunning' }),
    )
  start()
  subscribeToClock(start)
}
