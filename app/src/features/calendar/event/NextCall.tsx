import { dayNumber, toDay } from '@common/wallTime'
import { Megaphone } from 'lucide-react'
import { type CalendarEntry, nextDayOf } from '@/data/calendar'
import { callSheetTab, callTimeOn, placeOfDay } from '@/data/call-sheets'
import { useTranslation } from '@/i18n'
import { ButtonLink } from '@/shared/components'
import { useDayFormats } from '@/shared/hooks/ui/useDayFormats'
import { useToday } from '@/shared/hooks/ui/useToday'
import type { Project } from '@/types'

/** When and where the crew of a shoot comes next, with the way to the call sheet. */
export function NextCall({ entry, project }: { entry: CalendarEntry; project: Project }) {
  const { t } = useTranslation()
  const formats = useDayFormats()
  const next = nextDayOf(entry, dayNumber(useToday()))
  if (entry.type !== 'shooting' || next === undefined) return null
  const date = toDay(next)
  const call = [callTimeOn(project, date), placeOfDay(project, date)?.name].filter(Boolean).join(', ')
  return (
    <p className="next-call">
      <ButtonLink icon={Megaphone} size="sm" to={`/project/${project.id}?tab=${callSheetTab(project, date)}`}>
        {t('calendar.event.callSheet', 'Call sheet of {day}', { day: formats.dayAndMonth(next) })}
      </ButtonLink>
      <span className="secondary">{call}</span>
    </p>
  )
}
