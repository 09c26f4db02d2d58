import { ClipboardPaste, Copy, Ellipsis, Send } from 'lucide-react'
import { memo, useMemo } from 'react'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import { useTranslation } from '@/i18n'
import { IconButton, Menu } from '@/shared/components'
import { useDayFormats } from '@/shared/hooks/ui/useDayFormats'
import { weekNumber } from '@/shared/utils/calendarDays'
import { WeekStatus } from '../hand-in/WeekStatus'
import { isLocked, statusOf } from '../hand-in/weekReview'
import type { Clipboard } from '../useClipboard'
import { useFigures } from '../useFigures'
import { type AnyEntry, totalsOf } from '../useTimesheet'
import './WeekHead.css'

interface WeekHeadProps {
  sheet: TimesheetProject
  monday: number
  /** The first and the last day of the week within the month, whose hours and pay stand here. */
  first: number
  last: number
  entries: readonly AnyEntry[]
  /** Nothing is logged in the whole week, of which a part may lie in another month. */
  isEmpty: boolean
  clipboard: Clipboard
  /** Hands the week in; missing where there is nobody to hand it in to. */
  onHandIn?: (monday: number) => void
}

export const WeekHead = memo(function WeekHead({
  sheet,
  monday,
  first,
  last,
  entries,
  isEmpty,
  clipboard,
  onHandIn,
}: WeekHeadProps) {
  const { t } = useTranslation()
  const { hours, money } = useFigures()
  const formats = useDayFormats()
  const totals = useMemo(() => totalsOf(entries, sheet), [entries, sheet])
  const name = t('timeTracking.week.name', 'Week {number}', { number: weekNumber(monday) })
  const status = statusOf(sheet, monday)
  return (
    <header className="time-week">
      <h2>{name}</h2>
      <span className="muted grow clip">{formats.shortDays(first, last)}</span>
      {!isEmpty && (onHandIn || status !== 'open') && <WeekStatus status={status} compact />}
      <WeekMenu
        monday={monday}
        clipboard={clipboard}
        isEmpty={isEmpty}
        isOpen={!isLocked({ status })}
        onHandIn={onHandIn}
      />
      <span className="hours desk">{totals.hours > 0 && hours(totals.hours)}</span>
      <span className="over desk">{totals.overtime > 0 && `+${hours(totals.overtime)}`}</span>
      <span className="pay">{totals.pay > 0 && money(totals.pay)}</span>
    </header>
  )
})

interface WeekMenuProps extends Pick<WeekHeadProps, 'monday' | 'isEmpty' | 'clipboard' | 'onHandIn'> {
  isOpen: boolean
}

/** Apart from the sums beside it, which change with each typed time. */
const WeekMenu = memo(function WeekMenu({ monday, clipboard, isEmpty, isOpen, onHandIn }: WeekMenuProps) {
  const { t } = useTranslation()
  return (
    <Menu
      trigger={
        <IconButton
          icon={Ellipsis}
          size="sm"
          label={t('timeTracking.week.more', 'More for week {number}', { number: weekNumber(monday) })}
        />
      }
      items={[
        onHandIn && {
          label: t('timeTracking.handIn.action', 'Hand in week {number}', { number: weekNumber(monday) }),
          icon: Send,
          disabled: isEmpty || !isOpen,
          onSelect: () => onHandIn(monday),
        },
        {
          label: t('timeTracking.clipboard.copyWeek', 'Copy week'),
          icon: Copy,
          disabled: isEmpty,
          onSelect: () => clipboard.copyWeek(monday),
        },
        {
          label: t('timeTracking.clipboard.pasteWeek', 'Paste week'),
          icon: ClipboardPaste,
          disabled: !clipboard.hasWeek,
          onSelect: () => clipboard.pasteInto(monday),
        },
      ]}
    />
  )
})
