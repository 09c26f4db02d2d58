import { timeText, wallTimeOf } from '@common/wallTime'
import { getAppState } from '@/core/state'
import { type DepartureReminder, departurePrefix, planDepartureReminders } from '@/data/agenda'
import {
  askForWakeUps,
  buildProjectReminders,
  fireDueReminders,
  mayNotify,
  planOnServer,
  planReminders,
  projectReminderPrefix,
  type Reminder,
  readReminders,
  ringForgottenCopies,
} from '@/data/notifications/reminders'
import { isLiveProject } from '@/data/projects'
import {
  buildRentalPickupReturnReminders,
  type RentalPickupReturnReminder,
  rentalReminderPrefix,
} from '@/data/rental'
import { getLocale, translate } from '@/i18n'
import { reportInfo } from '@/shared/services/logger'

const common = ({
  fireAt,
  whenIso,
  tag,
  route,
  mapsUrl,
  notificationType,
}: DepartureReminder | RentalPickupReturnReminder) => ({
  date: fireAt,
  until: new Date(whenIso),
  tag,
  route,
  mapsUrl: mapsUrl ?? undefined,
  type: notificationType,
  isUrgent: true,
})

const ofDeparture = (plan: DepartureReminder): Reminder => ({
  ...common(plan),
  projectId: plan.projectId,
  title: translate('reminders.departure', 'Time to leave: {project}', { project: plan.projectName }),
  body: translate('reminders.departureText', 'Call {time} at {place}', {
    time: plan.callTimeText,
    place: plan.locationLabel,
  }),
})

function ofRental(plan: RentalPickupReturnReminder): Reminder {
  const { kind, label: name, location, whenIso } = plan
  const { day, time } = wallTimeOf(new Date(whenIso))
  const date = new Date(`${day}T12:00`).toLocaleDateString(getLocale(), {
    weekday: 'short',
    day: 'numeric',
    month: 'short',
  })
  return {
    ...common(plan),
    title:
      kind === 'pickup'
        ? translate('reminders.pickup', 'Pickup: {name}', { name })
        : translate('reminders.return', 'Return: {name}', { name }),
    body: [`${date}, ${timeText(time)}`, location?.address].filter(Boolean).join(' · '),
  }
}

/** Makes the plan anew where it is old, then rings what is due. */
export async function ringAllReminders(
  isPlanOld: boolean,
  onNavigate: (path: string) => void,
): Promise<void> {
  const options = { onNavigate }
  let plan: Reminder[] | undefined
  if (isPlanOld) {
    const { projects, rentalTransactions, preferences } = getAppState()
    const { drivingMode } = preferences
    const shoots = projects.filter(isLiveProject).flatMap(buildProjectReminders)
    planReminders(projectReminderPrefix, shoots, options)
    const { ownCallTime } = await import('@/core/time-tracking')
    const departures = planDepartureReminders(projects, drivingMode, undefined, ownCallTime).map(ofDeparture)
    planReminders(departurePrefix, departures, options)
    const legs = buildRentalPickupReturnReminders(rentalTransactions, drivingMode).map(ofRental)
    planReminders(rentalReminderPrefix, legs, options)
    plan = [...shoots, ...departures, ...legs]
  }
  void planOnServer(plan).catch((error: unknown) =>
    reportInfo({ message: 'The server hears of reminders later', error, source: 'ringAllReminders' }),
  )
  await fireDueReminders(undefined, options)
  if (!isPlanOld || !mayNotify()) return
  await ringForgottenCopies()
  if (readReminders().length) await askForWakeUps()
}
