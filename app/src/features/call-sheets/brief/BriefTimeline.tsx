/*
 * Draws the timeline of a day and its key contacts as two independent cards, each of which renders
 * nothing when its list is empty. The timeline marks the current and the next entry from a state
 * worked out by the caller, so it knows no clock itself. Contacts get a link for calling where a
 * phone number is given.
 */
import type { NowState } from '@/data/day-briefs'
import type { BriefContact, BriefTime } from '@/data/records/project-sections/shootDayBriefs'
import type { Translate } from '@/i18n'
import { Badge } from '@/shared/components'
import { classNames } from '@/shared/utils/classNames'
import { callLink } from '@/shared/utils/phoneLinks'
import { BriefCard } from './BriefCard'
import './BriefTimeline.css'

interface BriefTimelineProps {
  t: Translate
  timeline: readonly BriefTime[]
  nowState: NowState
}

export function BriefTimeline({ t, timeline, nowState }: BriefTimelineProps) {
  if (!timeline.length) return null
  // Rows are compared with these by identity, not by id. The state must come from the same brief
  // object as the timeline, as a copied row with an equal id would lose its mark.
  const { currentItem, nextItem } = nowState
  return (
    <BriefCard title={t('callSheets.brief.timeline', 'Timeline')} testId="brief-timeline">
      <ol className="brief-times">
        {timeline.map((item) => (
          <li
            key={item.id}
            className={classNames(item === currentItem && 'is-now', item === nextItem && 'is-next')}
            aria-current={item === currentItem ? 'time' : undefined}
          >
            <b>{item.time || '--:--'}</b>
            <span>
              {item.label}
              {item.locationName && <span className="secondary"> · {item.locationName}</span>}
            </span>
            {item === currentItem && <Badge tone="brand">{t('callSheets.brief.nowChip', 'NOW')}</Badge>}
          </li>
        ))}
      </ol>
    </BriefCard>
  )
}

/**
 * A contact without a phone number stays in the list as plain text, and one without a role loses
 * the brackets too.
 */
export function BriefContacts({ t, contacts }: { t: Translate; contacts: readonly BriefContact[] }) {
  if (!contacts.length) return null
  return (
    <BriefCard title={t('callSheets.brief.contacts', 'Key contacts')} testId="brief-contacts">
      <ul className="brief-people">
        {contacts.map(({ id, name, role, phone }) => (
          <li key={id}>
            <span>
              {name}
              {role && <span className="secondary"> ({role})</span>}
            </span>
            {phone && <a href={callLink(phone)}>{phone}</a>}
          </li>
        ))}
      </ul>
    </BriefCard>
  )
}
