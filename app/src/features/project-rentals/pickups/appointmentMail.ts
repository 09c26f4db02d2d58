import type { ProviderPickupAppointment } from '@/data/records/project-sections/providerPickupAppointments'
import { toLocalTime } from '@/data/rental'
import type { Translate } from '@/i18n'
import { formatDate, formatDateTime } from '@/shared/utils/dates'

const mostRows = 100
const mostNotes = 500

/** In one line: what somebody typed can't begin a line of its own. */
const plain = (text: string | undefined) => (text ?? '').replace(/\s+/g, ' ').trim()

interface AppointmentMail {
  projectName: string
  place: string
  items: readonly { name: string; quantity: number }[]
  appointment: ProviderPickupAppointment
}

/** What a provider is told of an appointment. */
export function appointmentMail(
  t: Translate,
  { projectName, place, items, appointment }: AppointmentMail,
): { subject: string; text: string } {
  const { pickupAt, returnAt, pickupPerson, returnPerson, notes = '' } = appointment
  const project = plain(projectName) || t('pickups.untitled', 'Untitled project')
  const timeOf = (time: string | undefined) => time && formatDateTime(toLocalTime(time))
  const line = (label: string, value: string | undefined) => (value ? [`${label}: ${value}`] : [])
  const people = [
    pickupPerson?.name &&
      t('pickups.mail.pickupBy', 'Pickup will be done by {name}', { name: plain(pickupPerson.name) }),
    returnPerson?.name &&
      t('pickups.mail.returnBy', 'Return will be done by {name}', { name: plain(returnPerson.name) }),
  ].filter(Boolean)
  const rest = items.length - mostRows
  return {
    subject: pickupAt
      ? t('pickups.mail.subjectOn', 'Pickup appointment — {project} on {date}', {
          project,
          date: formatDate(toLocalTime(pickupAt).slice(0, 10)),
        })
      : t('pickups.mail.subject', 'Pickup appointment — {project}', { project }),
    text: [
      [
        ...line(t('pickups.pickup', 'Pickup'), timeOf(pickupAt)),
        ...line(t('pickups.return', 'Return'), timeOf(returnAt)),
        ...line(t('pickups.place', 'Place'), plain(place)),
        ...people,
      ].join('\n'),
      [
        ...items.slice(0, mostRows).map(({ name, quantity }) => `- ${quantity}× ${plain(name)}`),
        ...(rest > 0 ? [t('pickups.mail.rest', 'and {count} more', { count: rest })] : []),
      ].join('\n'),
      // Links in a mail of ours would look like ours.
      notes
        .replace(/(?:https?:\/\/|www\.)\S+/gi, '')
        .trim()
        .slice(0, mostNotes),
    ]
      .filter(Boolean)
      .join('\n\n'),
  }
}
