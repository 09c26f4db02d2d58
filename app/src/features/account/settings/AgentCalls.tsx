/*
 * Turns an assistant's calls into a dated list. The calls first go through foldCalls, whose lines
 * can each stand for several calls, and every line then gets its words, its place and its day. The
 * day is printed where it differs from the line above, so the component relies on lines of one day
 * standing next to each other. A line that has a place becomes a link; the others are plain text.
 */
import { ChevronRight } from 'lucide-react'
import { useId } from 'react'
import { Link } from 'react-router'
import type { AssistantCall } from '@/data/auth/assistantCalls'
import { useTranslation } from '@/i18n'
import { classNames } from '@/shared/utils/classNames'
import { formatDayAndMonth, toIsoDay } from '@/shared/utils/dates'
import { foldCalls, placeOfCall, toolWords } from '../logic/assistantWords'

/** What an assistant did, the latest first. Changes stand out, and lead to what was changed. */
export function AgentCalls({ calls }: { calls: readonly AssistantCall[] }) {
  const { t, locale } = useTranslation()
  const headingId = useId()
  const lines = foldCalls(calls)
  const today = toIsoDay()
  // Gives the text that is both shown and compared, so two calls count as the same day when their
  // texts are equal.
  const dayOf = (at: string) => {
    const day = toIsoDay(at)
    return day === today ? t('account.agents.today', 'Today') : formatDayAndMonth(day)
  }
  return (
    <section aria-labelledby={headingId} className="agent-calls">
      <h3 id={headingId}>{t('account.agents.did.title', 'What it did')}</h3>
      {lines.length === 0 && (
        <p className="muted">{t('account.agents.did.nothing', 'Nothing in the last 90 days.')}</p>
      )}
      <ul>
        {lines.map((line, index) => {
          const { label, isChange } = toolWords(t, line.tool)
          const place = placeOfCall(line)
          const day = dayOf(line.at)
          // Index 0 has no line above and is settled before the lookup, so the empty fallback just
          // satisfies the type. With lines from today, today and yesterday, the day appears on the
          // first and the third.
          const isNewDay = index === 0 || dayOf(lines[index - 1]?.at ?? '') !== day
          const time = new Date(line.at).toLocaleTimeString(locale, { hour: '2-digit', minute: '2-digit' })
          // Is false for a single call; the filter below drops it, so no stray comma follows the
          // place.
          const times =
            line.count > 1 && t('account.agents.times', '{count} times', { count: String(line.count) })
          const content = (
            <>
              <time dateTime={line.at}>
                <span>{isNewDay && day}</span> {time}
              </time>
              <span className="what">{label}</span>
              <span className="where">{[place?.name, times].filter(Boolean).join(', ')}</span>
              {place && <ChevronRight aria-hidden="true" />}
            </>
          )
          return (
            <li key={line.id} className={classNames(isChange && 'is-change')}>
              {place ? <Link to={place.to}>{content}</Link> : <div>{content}</div>}
            </li>
          )
        })}
      </ul>
    </section>
  )
}
