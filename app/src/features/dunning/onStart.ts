import { getLoaded, loadRecords } from '@/core/records'
import { invoices } from '@/data/records/invoices'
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
  await loadRecords(invoices)
  if (!getLoaded(invoices).length) return
  const [{ countDueNow }, { notifyDunningDue }] = await Promise.all([
    import('@/core/dunning'),
    import('@/data/notifications/factories'),
  ])
  const count = countDueNow(dateToken)
  if (count) await notifyDunningDue({ count, dateToken })
}

export default function tellOfDunning(): void {
  const start = () =>
    void look().catch((error: unknown) =>
      reportWarn({ message: 'Late invoices were not looked through', error, source: 'tellOfDunning' }),
    )
  start()
  subscribeToClock(start)
}
