import { dayNumber, toDay } from '@common/wallTime'
import { useEffect, useEffectEvent, useMemo, useRef, useState } from 'react'
import { isWeekLocked } from '@/core/time-tracking'
import type { TimeEntry } from '@/data/records/timeEntries'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import { useTranslation } from '@/i18n'
import { showToast } from '@/shared/services/showToast'
import { weekOf } from '@/shared/utils/calendarDays'
import { isDialogOpen } from '@/shared/utils/isDialogOpen'
import { isEditableTarget } from '@/shared/utils/isEditableTarget'
import { copyOf, findDay, pasteWeek, writeDay } from './dayEdits'
import type { Timesheet } from './useTimesheet'

interface Copied {
  sheetId: string
  kind: 'day' | 'week'
  entries: readonly TimeEntry[]
}

/** Stays while somebody looks at another timesheet: it belongs to the one that it was taken from. */
let copied: Copied | null = null

interface ClipboardOptions {
  sheet: TimesheetProject
  timesheet: Timesheet
  /** The day that somebody has chosen, if any. */
  picked: number | null
  day: number
}

/** Copies a day or a week, also by the usual keys; in text fields these keep their usual meaning. */
export function useClipboard({ sheet, timesheet, picked, day }: ClipboardOptions) {
  const { t } = useTranslation()
  const [, setCount] = useState(0)
  const take = (kind: Copied['kind'], entries: readonly TimeEntry[], message: string) => {
    if (!entries.length) return
    copied = { sheetId: sheet.id, kind, entries }
    setCount((count) => count + 1)
    showToast({ message, topic: 'timesheet-clipboard' })
  }
  const tell = (message: string) => showToast({ type: 'warning', message, topic: 'timesheet-clipboard' })

  const copyWeek = (monday: number) =>
    take(
      'week',
      timesheet.ofSheet.filter(({ date }) => weekOf(dayNumber(date)) === monday),
      t('timeTracking.clipboard.weekCopied', 'Week copied'),
    )
  const isForeign = () => {
    if (copied?.sheetId === sheet.id) return false
    tell(
      t(
        'timeTracking.clipboard.foreign',
        'These days belong to another timesheet. Copy them there, and paste them there.',
      ),
    )
    return true
  }
  const isHandedIn = (date: number) => {
    if (!isWeekLocked(sheet.id, toDay(date))) return false
    tell(t('gearSync.kept', 'Days that were handed in stay as they are'))
    return true
  }
  const pasteInto = (monday: number) => {
    if (!copied || isForeign() || isHandedIn(monday)) return
    if (!pasteWeek(t, sheet.id, copied.entries, monday))
      tell(t('timeTracking.clipboard.full', 'Each of these days has an entry already. Nothing was pasted.'))
  }
  const pasteDay = () => {
    const [entry] = copied?.entries ?? []
    if (!entry || isForeign()) return
    if (picked === null) {
      tell(t('timeTracking.clipboard.noDay', 'Select a day first to paste into.'))
      return
    }
    if (isHandedIn(picked)) return
    const date = toDay(picked)
    if (findDay(sheet.id, date))
      tell(t('timeTracking.clipboard.taken', 'This day has an entry already. Delete it first.'))
    else writeDay(sheet.id, date, copyOf(entry))
  }

  const handleKey = useEffectEvent((event: KeyboardEvent) => {
    if (!(event.ctrlKey || event.metaKey) || event.shiftKey || event.altKey) return
    if (isEditableTarget(event) || isDialogOpen()) return
    const key = event.key.toLowerCase()
    if (key === 'c' && !window.getSelection()?.toString()) {
      if (picked === null) copyWeek(weekOf(day))
      else take('day', timesheet.byDay.get(picked) ?? [], t('timeTracking.clipboard.dayCopied', 'Day copied'))
    } else if (key === 'v' && copied) {
      if (copied.kind === 'week') pasteInto(weekOf(day))
      else pasteDay()
    } else return
    event.preventDefault()
  })
  useEffect(() => {
    const listen = (event: KeyboardEvent) => handleKey(event)
    document.addEventListener('keydown', listen)
    return () => document.removeEventListener('keydown', listen)
  }, [])

  // The functions stay the same at all times, so that typing draws no week anew.
  const latest = useRef({ copyWeek, pasteInto })
  latest.current = { copyWeek, pasteInto }
  const hasWeek = copied?.kind === 'week'
  return useMemo(
    () => ({
      copyWeek: (monday: number) => latest.current.copyWeek(monday),
      pasteInto: (monday: number) => latest.current.pasteInto(monday),
      hasWeek,
    }),
    [hasWeek],
  )
}

export type Clipboard = ReturnType<typeof useClipboard>
