import { useEffect, useEffectEvent, useMemo, useRef } from 'react'
import {
  datesOf,
  describeCallSheetDrift,
  effectiveSchedule,
  followedOf,
  hasCallSheetDrift,
  snapshotOf,
  withKnownNumbers,
  withTimesAlong,
} from '@/data/call-sheets'
import type { CallSheet, CallSheetSnapshot } from '@/data/records/project-sections/callSheets'
import { useToday } from '@/shared/hooks/ui/useToday'
import type { Project } from '@/types'
import type { EditSheet } from '../useSheets'

const rolesOn = (sheet: CallSheet) =>
  new Map(
    datesOf(sheet).flatMap((date) => snapshotOf(sheet, date)?.cast?.map((role) => [role.id, role]) ?? []),
  )

/** The sheet with fresh copies of the project's data for these days. Roles that are new on it bring their numbers. */
function withSnapshots(
  sheet: CallSheet,
  dates: readonly string[],
  { project, snapshotFor }: Pick<SnapshotSync, 'project' | 'snapshotFor'>,
): CallSheet {
  const days = datesOf(sheet)
  const [first] = days
  const later = Object.fromEntries(
    days.slice(1).flatMap((date) => {
      const snapshot = dates.includes(date) ? snapshotFor(date) : sheet.daySnapshots?.[date]
      return snapshot ? [[date, snapshot]] : []
    }),
  )
  const next = {
    ...sheet,
    overrides: sheet.overrides ?? {},
    ...(first && dates.includes(first) && { snapshot: snapshotFor(first) }),
    ...((days.length > 1 || sheet.daySnapshots) && { daySnapshots: later }),
  }
  const before = rolesOn(sheet)
  const added = [...rolesOn(next).values()].filter(({ id }) => !before.has(id))
  const isWritten = Boolean(first && snapshotOf(sheet, first))
  const moved = isWritten ? withTimesAlong(next, effectiveSchedule(sheet).crewCall) : next
  return withKnownNumbers(moved, project, added)
}

interface SnapshotSync {
  project: Project
  sheet: CallSheet
  editSheet: EditSheet
  snapshotFor: (date: string) => CallSheetSnapshot
}

/** Keeps the frozen data of a sheet in step with its days; what people wrote by hand stays. */
export function useCallSheetSnapshotSync({ project, sheet, editSheet, snapshotFor }: SnapshotSync) {
  const today = useToday()
  const dates = useMemo(() => datesOf(sheet), [sheet])
  const dateKey = dates.join()
  const [firstDate] = dates
  const lastDate = useRef(firstDate)
  const missing = dates.filter((date) => !snapshotOf(sheet, date)).join()

  const build = useEffectEvent((wanted: string[], isAutomatic: boolean) =>
    editSheet((current) => withSnapshots(current, wanted, { project, snapshotFor }), { isAutomatic }),
  )
  useEffect(() => {
    const hasMoved = firstDate && lastDate.current !== firstDate
    if (firstDate) lastDate.current = firstDate
    const wanted = [...new Set([...missing.split(','), ...(hasMoved ? [firstDate] : [])])].filter(Boolean)
    if (wanted.length) build(wanted, true)
  }, [firstDate, missing])

  // Once its day is over, a sheet stays what it was.
  const isComing = (dates.at(-1) ?? '') >= today
  const live = useMemo(
    () => new Map(dateKey.split(',').flatMap((date) => (date ? [[date, snapshotFor(date)] as const] : []))),
    [dateKey, snapshotFor],
  )
  const drifted = dates
    .filter((date) => isComing && hasCallSheetDrift(followedOf(sheet, date), live.get(date)))
    .join()
  // What was sent changes only where somebody says so.
  const follows = Boolean(sheet.autoSync && !sheet.published)
  useEffect(() => {
    if (follows && drifted) build(drifted.split(','), true)
  }, [follows, drifted])

  const drifts = useMemo(
    () =>
      (follows ? '' : drifted)
        .split(',')
        .filter(Boolean)
        .map((date) => describeCallSheetDrift(followedOf(sheet, date), live.get(date))),
    [follows, drifted, sheet, live],
  )
  return {
    live,
    /** What the project says differently by now, of each day on which it does. */
    drifts,
    /** Whether the first day begins at another time, with which all times of the sheet move. */
    movesTimes: !!firstDate && drifted.startsWith(firstDate) && !!drifts[0]?.callTime,
    handleSyncFromProject: () => {
      if (dates.length) editSheet((current) => withSnapshots(current, dates, { project, snapshotFor }))
    },
  }
}
