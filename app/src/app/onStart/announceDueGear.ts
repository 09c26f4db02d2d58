/*
 * Keeps reminders and notifications in step with the dates of owned gear and insured sets.
 * `announce` makes the full round and may raise notifications; `tidyUp` follows edits and only
 * clears what is done and plans the reminders anew. Both go through `planMaintenance`. The larger
 * modules are imported on demand, so a start without dated gear doesn't load them.
 */
import { subscribeToRecords, whenCaughtUp } from '@/core/records'
import { getAppState } from '@/core/state'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { subscribeToDays } from '@/shared/hooks/ui/subscribeToDays'
import { reportError } from '@/shared/services/logger'
import { toIsoDay } from '@/shared/utils/dates'
import { forgetDoneMaintenance } from '../forgetDoneMaintenance'

/** People type for a while: their last word counts. */
const restMs = 1000

/** Tells of maintenance that is due and of insurance that ends, with each start and on each day that begins meanwhile. */
export default async function announceDueGear(): Promise<void> {
  let timer: ReturnType<typeof setTimeout> | undefined
  subscribeToRecords(['ownedGear', 'preferences'], () => {
    // Each change restarts the wait, so a burst of edits leads to one run, a second after the
    // last.
    clearTimeout(timer)
    timer = setTimeout(() => {
      tidyUp().catch((error: unknown) =>
        reportError({ message: 'News of gear could not be tidied up', error, source: 'announceDueGear' }),
      )
    }, restMs)
  })
  subscribeToDays(() => {
    void announce().catch((error: unknown) =>
      reportError({ message: 'Gear was not looked through', error, source: 'announceDueGear' }),
    )
  })
  // A failure of this first round reaches the caller, while later rounds report their own.
  await announce()
}

/** What is done no longer stands in the bell, and neither that nor what was muted rings. */
async function tidyUp(): Promise<void> {
  await forgetDoneMaintenance()
  await planMaintenance()
}

const loadTitles = async () => (await import('@/core/devices/gearTitle')).loadGearTitle()

async function planMaintenance() {
  const [{ listDueMaintenance }, { planMaintenanceReminders }, titleOf] = await Promise.all([
    import('@/data/owned-gear/dueDates'),
    import('@/data/notifications/reminders'),
    loadTitles(),
  ])
  // The state is read after the imports, so edits made while they load still count. The list is
  // returned to spare `announce` the same work.
  const due = listDueMaintenance(getAppState().ownedGear, toIsoDay(), titleOf)
  await planMaintenanceReminders(due)
  return due
}

async function announce(): Promise<void> {
  await whenCaughtUp()
  const { ownedGear, gearSets } = getAppState()
  // Sets that are insured as a whole have policies of their own.
  const insured = [
    ...ownedGear,
    ...gearSets
      .filter(({ insurance_export_as_set, deleted_at }) => insurance_export_as_set && !deleted_at)
      .map(({ id, name, insurance_policies }): OwnedGearItem => ({ id, label: name, insurance_policies })),
  ]
  // One schedule or policy anywhere is enough to go on. An empty list has length 0 and doesn't
  // count.
  const isDated = insured.some(
    ({ maintenance_schedule, insurance_policies }) =>
      maintenance_schedule?.length || insurance_policies?.length,
  )
  if (!isDated) return
  const [{ getExpiringPolicies }, { notificationCenterService }, factories] = await Promise.all([
    import('@/data/owned-gear/dueDates'),
    import('@/data/notifications'),
    import('@/data/notifications/factories'),
  ])
  // Comes before the notifications are read, so that `unread` reflects the tidied state.
  await forgetDoneMaintenance()
  const known = await notificationCenterService.getAllNotifications()
  // Only an unread notification holds back a new one. What was read may be told again in a later
  // round while it is still due.
  const unread = new Set(known.filter(({ read }) => !read).map(({ id }) => id))
  for (const due of await planMaintenance()) {
    // This id must equal the one under which the notification is stored, or the check never finds
    // it.
    if (!unread.has(`maintenance_${due.gearId}_${due.maintenanceType}`))
      await factories.notifyMaintenanceDue(due)
  }
  for (const policy of getExpiringPolicies(insured, toIsoDay(), await loadTitles())) {
    const { gearId, gearLabel: gearName, policyId, provider, daysUntilExpiry } = policy
    const groupId = `insurance_expiry:${gearId}:${policyId}`
    // The last day still counts as expiring: 0 takes this branch, -1 the one for ended insurance.
    // The two use different ids, so an unread notice of the coming end doesn't hold back the news
    // that it has ended.
    if (daysUntilExpiry >= 0) {
      if (!unread.has(`policy_expiry_${gearId}_${policyId}`))
        await factories.notifyPolicyExpiry({ ...policy, gearName, provider })
    } else if (!unread.has(groupId))
      await factories.notifyInsuranceExpiry({ ...policy, policyProvider: provider, groupId })
  }
}
