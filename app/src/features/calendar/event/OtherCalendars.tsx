import { generateGoogleCalendarUrl, generateOutlookCalendarUrl, typeLabel } from '@/data/calendar'
import type { ShootLocation } from '@/data/records/project-sections/productionHub'
import { useTranslation } from '@/i18n'
import type { EventDraft } from './eventDraft'
import { spanOf } from './saveEvent'

interface OtherCalendarsProps {
  draft: EventDraft
  /** Where a period of the schedule takes place. */
  place?: ShootLocation | undefined
}

/** Links that open the forms of other calendars, filled in with this event. */
export function OtherCalendars({ draft, place }: OtherCalendarsProps) {
  const { t } = useTranslation()
  const { type, name, location, notes, start, end } = draft
  const isOwn = type === 'event'
  const event = {
    title: isOwn ? name : `${draft.entry?.name ?? name} - ${typeLabel(type)}`,
    ...(isOwn ? spanOf(draft) : { start, end: end && end >= start ? end : start }),
    location: isOwn ? location : [place?.name, place?.address].filter(Boolean).join(', '),
    notes,
  }
  const links = [
    [t('calendar.other.google', 'Google Calendar'), generateGoogleCalendarUrl(event)],
    [t('calendar.other.outlook', 'Outlook'), generateOutlookCalendarUrl(event)],
  ] as const
  return (
    <p className="muted other-calendars">
      {t('calendar.other.add', 'Add to')}{' '}
      {links.map(([label, address], index) => (
        <span key={label}>
          {index > 0 && ' · '}
          <a href={address} target="_blank" rel="noreferrer">
            {label}
          </a>
        </span>
      ))}
    </p>
  )
}
