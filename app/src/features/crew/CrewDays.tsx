/*
 * Shows the crew as a table with a row for each person and a column for each day, where a press on
 * a cell changes who works then. `crewPhases` turns the schedule, the temporary bookings and the
 * days pressed so far into phases, whose flattened days give the columns. A press records its day
 * in local state and updates the project, which comes back as a prop. `CrewDays` also holds the
 * one day the Tab key reaches and moves the focus by arrow keys, while `CrewLine` reports focus
 * and presses to it.
 */
import { dayNumber } from '@common/wallTime'
import { type KeyboardEvent, memo, useMemo, useReducer, useState } from 'react'
import { updateProject } from '@/core/projects'
import { type CrewPhase, crewPhases, daysFor, withBookedDay, withNextStatus } from '@/data/crew-availability'
import { crewStatusOn, isBookedOn, temporaryStatusOn } from '@/data/projects'
import { type CrewDayStatus, crewDayStatuses } from '@/data/records/project-sections/crewSchedule'
import { type Translate, useTranslation } from '@/i18n'
import { Badge, EmptyState, Status, type StatusLevel, StatusMark } from '@/shared/components'
import { CrewTable } from '@/shared/components/CrewTable'
import { useDayFormats } from '@/shared/hooks/ui/useDayFormats'
import { useNow } from '@/shared/hooks/ui/useNow'
import { isWeekend } from '@/shared/utils/calendarDays'
import { classNames } from '@/shared/utils/classNames'
import { toIsoDay } from '@/shared/utils/dates'
import type { CrewMember, Project, TemporaryCrewMember } from '@/types'
import { groupCrew } from './groupCrew'
import './CrewDays.css'

const levels: Record<CrewDayStatus, StatusLevel> = {
  confirmed: 'full',
  tentative: 'half',
  unavailable: 'struck',
  off: 'ring',
}

/**
 * There is no default case, so under strict type checks a new status is an error here until it has
 * a label.
 */
const statusLabel = (t: Translate, status: CrewDayStatus): string => {
  switch (status) {
    case 'confirmed':
      return t('project.crew.status.confirmed', 'Confirmed')
    case 'tentative':
      return t('project.crew.status.tentative', 'Tentative')
    case 'unavailable':
      return t('project.crew.status.unavailable', 'Unavailable')
    case 'off':
      return t('project.crew.status.off', 'Off')
  }
}

/**
 * A phase without a number shows its bare name: `shooting` with number 2 gives "Shoot 2", `travel`
 * without one gives "Travel".
 */
function phaseLabel(t: Translate, { type, number }: CrewPhase): string {
  const names = {
    prep: t('project.crew.phase.prep', 'Prep'),
    shooting: t('project.crew.phase.shooting', 'Shoot'),
    return: t('project.crew.phase.return', 'Return'),
    travel: t('project.crew.phase.travel', 'Travel'),
    other: t('project.crew.phase.other', 'Other days'),
  }
  return number ? `${names[type]} ${number}` : names[type]
}

/**
 * One shared array for projects without temporary crew. A fresh `[]` on each render would be a
 * changed dependency, and the phases would be computed anew each time.
 */
const noCrew: readonly TemporaryCrewMember[] = []

/**
 * Gives back the same array for a day it already holds, so a second press on that day leaves the
 * reducer's state and the memoized phases alone.
 */
const withDay = (days: readonly string[], day: string) => (days.includes(day) ? days : [...days, day])

interface CrewDaysProps {
  project: Project
  canEdit: boolean
}

/** Each day of the schedule with who is there: a press changes it. */
export function CrewDays({ project, canEdit }: CrewDaysProps) {
  const { t } = useTranslation()
  const { weekday } = useDayFormats()
  const { shootSchedule, travelDays, crew = [], temporaryCrew = noCrew } = project
  const { excludeWeekendsFromCalendar, excludeHolidaysFromCalendar, calendarRegion } = project
  // A day for which nobody is booked any more stays in its place: the next press would meet another one.
  const [pressedDays, keepDay] = useReducer(withDay, [])
  // Only the fields that shape the phases are dependencies. A new status in `crewSchedule` thus
  // keeps `phases` and `days` the same objects, which lets the memoized rows skip rendering.
  const phases = useMemo(
    () =>
      crewPhases(
        {
          shootSchedule,
          travelDays,
          temporaryCrew,
          excludeWeekendsFromCalendar,
          excludeHolidaysFromCalendar,
          calendarRegion,
        },
        pressedDays,
      ),
    [
      shootSchedule,
      travelDays,
      temporaryCrew,
      excludeWeekendsFromCalendar,
      excludeHolidaysFromCalendar,
      calendarRegion,
      pressedDays,
    ],
  )
  const days = useMemo(() => phases.flatMap((phase) => phase.days), [phases])
  const today = toIsoDay(useNow())
  // The day focused last, which may have left the table since. `activeDay` then falls back to the
  // first day from today on, or to the very first when all are past: with 12, 13 and 14 January
  // and today the 13th it is the 13th, on the 20th it is the 12th. ISO days compare correctly as
  // strings.
  const [chosenDay, setChosenDay] = useState<string | null>(null)
  // One stop of the Tab key for each person; the arrows lead from there.
  const activeDay = days.find((day) => day === chosenDay) ?? days.find((day) => day >= today) ?? days[0]
  // The hooks of this component stand above the early returns, because React needs them in the
  // same order on each render.
  if (!days.length) {
    return (
      <EmptyState
        illustration="calendar"
        title={t('project.crew.noDays', 'No days are planned yet')}
        description={t('project.crew.noDaysText', 'Enter the shoot schedule in General.')}
      />
    )
  }
  if (!crew.length && !temporaryCrew.length)
    return <EmptyState illustration="list" title={t('project.crew.nobody', 'Nobody is on the crew yet')} />

  // Both groups are merged for display, so the ids keep track of who is temporary.
  const temporaryIds = new Set(temporaryCrew.map(({ id }) => id))
  // People stand in the order of the crew list beside the days.
  const people = groupCrew([...crew, ...temporaryCrew], t).flatMap(({ entries }) => entries)
  const handleKey = (event: KeyboardEvent<HTMLElement>) => {
    const cell = (event.target as Element).closest('td')
    const row = cell?.parentElement
    if (!cell || !row) return
    // The index counts the name cell as well, so the first day is 1. It fits the rows above and
    // below because each row renders one cell for each day, even where it is empty.
    const place = [...row.children].indexOf(cell)
    const targets: Record<string, Element | null | undefined> = {
      ArrowRight: cell.nextElementSibling,
      ArrowLeft: cell.previousElementSibling,
      ArrowDown: row.nextElementSibling?.children[place],
      ArrowUp: row.previousElementSibling?.children[place],
    }
    // Other keys find no target and keep their usual effect.
    const target = Object.hasOwn(targets, event.key) ? targets[event.key] : undefined
    const button = target?.querySelector<HTMLElement>('button')
    // At the edge of the table, or beside a cell without a button, the focus stays where it is.
    // The arrows don't jump over empty cells.
    if (!button) return
    event.preventDefault()
    button.focus()
  }
  // Days of type `other` belong to single temporary people, so the regular crew is left out of
  // their totals.
  const otherDays = new Set(phases.flatMap((phase) => (phase.type === 'other' ? phase.days : [])))
  const regularOn = (day: string) => (otherDays.has(day) ? [] : crew)
  // On such a day only those whose own days include it are counted; on the remaining days all
  // temporary people are looked at, and their status or booking decides.
  const temporaryOn = (day: string) =>
    otherDays.has(day)
      ? temporaryCrew.filter((member) => daysFor(member, phases).includes(day))
      : temporaryCrew
  // `counts[index]` belongs to `days[index]`. The footer shows it before a slash, followed by the
  // regular crew plus the temporary people booked that day: with four of five regulars confirmed
  // and one temporary person booked and confirmed, it reads 5/6.
  const counts = days.map(
    (day) =>
      regularOn(day).filter((member) => crewStatusOn(project, member, day) === 'confirmed').length +
      temporaryOn(day).filter((member) => temporaryStatusOn(member, day) === 'confirmed').length,
  )
  // An empty class string becomes undefined, so that no empty `class` attribute is written.
  const dayClass = (day: string) =>
    classNames(day === today && 'is-today', isWeekend(dayNumber(day)) && 'is-weekend') || undefined
  return (
    <>
      <CrewTable
        className="crew-days ui-card"
        aria-label={t('project.crew.daysTitle', 'Crew by day')}
        onKeyDown={handleKey}
      >
        <thead>
          <tr>
            <td />
            {phases.map((phase) => (
              <th key={`${phase.type}${phase.number ?? ''}`} scope="colgroup" colSpan={phase.days.length}>
                {phaseLabel(t, phase)}
              </th>
            ))}
          </tr>
          <tr>
            <th scope="col">{t('project.crew.name', 'Name')}</th>
            {days.map((day) => (
              <th key={day} scope="col" className={dayClass(day)}>
                <small>{weekday(dayNumber(day)).slice(0, 2)}</small>
                {Number(day.slice(8))}.{Number(day.slice(5, 7))}.
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {people.map((member) => (
            <CrewLine
              key={member.id}
              projectId={project.id}
              member={member}
              isTemporary={temporaryIds.has(member.id)}
              schedule={project.crewSchedule?.[member.id]}
              days={days}
              phases={phases}
              activeDay={activeDay}
              dayClass={dayClass}
              canEdit={canEdit}
              onFocusDay={setChosenDay}
              onPressDay={keepDay}
            />
          ))}
        </tbody>
        <tfoot>
          <tr>
            <th scope="row">{t('project.crew.status.confirmed', 'Confirmed')}</th>
            {days.map((day, index) => (
              <td key={day} className={dayClass(day)}>
                {counts[index]}/
                {regularOn(day).length + temporaryOn(day).filter((member) => isBookedOn(member, day)).length}
              </td>
            ))}
          </tr>
        </tfoot>
      </CrewTable>
      <p className="crew-legend">
        {crewDayStatuses.map((status) => (
          <Status key={status} level={levels[status]} compact={false}>
            {statusLabel(t, status)}
          </Status>
        ))}
      </p>
    </>
  )
}

interface CrewLineProps {
  projectId: string
  member: CrewMember | TemporaryCrewMember
  isTemporary: boolean
  /**
   * Only this person's part of the project's schedule, so another person's change doesn't alter
   * this prop.
   */
  schedule?: Readonly<Record<string, CrewDayStatus>>
  days: readonly string[]
  phases: readonly CrewPhase[]
  activeDay: string | undefined
  dayClass: (day: string) => string | undefined
  canEdit: boolean
  onFocusDay: (day: string) => void
  onPressDay: (day: string) => void
}

/**
 * Props are compared by identity, so `days`, `phases` and the callbacks have to stay the same
 * objects between renders. A new prop is compared without further work, but one built inline in
 * `CrewDays` would render all rows each time.
 */
const CrewLine = memo(
  function CrewLine({
    projectId,
    member,
    isTemporary,
    schedule,
    days,
    phases,
    activeDay,
    dayClass,
    canEdit,
    onFocusDay,
    onPressDay,
  }: CrewLineProps) {
    const { t } = useTranslation()
    const name = member.name || member.role || t('project.crew.unnamed', 'Unnamed')
    // The days on which this person can be booked at all.
    const possible = new Set(daysFor(member, phases))
    // `crewStatusOn` reads a project's whole schedule, so this person's part is put back under
    // their id. Without any entries it stays undefined.
    const statusOn = (day: string): CrewDayStatus =>
      !possible.has(day)
        ? 'off'
        : isTemporary
          ? temporaryStatusOn(member, day)
          : crewStatusOn({ crewSchedule: schedule && { [member.id]: schedule } }, member, day)
    // Recording the day keeps its column in the table even if this press removes the last booking
    // for it.
    const press = (day: string) => {
      onPressDay(day)
      // The change starts from the project handed to the callback, not from the one rendered, and
      // looks the person up by id again. A temporary person gets the day booked or cleared within
      // their own days; a regular member moves on to the next status. The history key holds person
      // and day, so repeated presses on one cell share it.
      updateProject(
        projectId,
        (project): Project =>
          isTemporary
            ? {
                ...project,
                temporaryCrew: project.temporaryCrew?.map((other) =>
                  other.id === member.id ? withBookedDay(other, day, daysFor(other, phases)) : other,
                ),
              }
            : withNextStatus(project, project.crew?.find(({ id }) => id === member.id) ?? member, day),
        {
          actionDescription: t('project.crew.dayChanged', 'Change who works that day'),
          historyKey: `crewDay:${member.id}:${day}`,
        },
      )
    }
    return (
      <tr>
        <th scope="row" className={isTemporary ? 'is-temporary' : undefined}>
          <span className="clip">{name}</span>
          {isTemporary ? (
            <Badge tone="warning">{t('project.crew.temporary', 'TEMP')}</Badge>
          ) : (
            <small className="muted clip">{member.name && member.role}</small>
          )}
        </th>
        {days.map((day) => {
          // The others of the crew have no part in somebody's own days.
          if (!isTemporary && !possible.has(day)) return <td key={day} className={dayClass(day)} />
          // From here on a temporary person has a button for each day, also for days they aren't
          // booked on: these show as off and can be pressed to book them.
          const status = statusOn(day)
          // Without the right to edit, the button is only marked as disabled and ignores presses.
          // A real `disabled` would take it out of reach of the focus, and the arrow keys couldn't
          // read through the table.
          return (
            <td key={day} className={dayClass(day)}>
              <button
                type="button"
                data-status={status}
                tabIndex={day === activeDay ? 0 : -1}
                aria-label={`${name}, ${Number(day.slice(8))}.${Number(day.slice(5, 7))}.: ${statusLabel(t, status)}`}
                aria-disabled={!canEdit || undefined}
                onFocus={() => onFocusDay(day)}
                onClick={() => canEdit && press(day)}
              >
                <StatusMark level={levels[status]} />
              </button>
            </td>
          )
        })}
      </tr>
    )
  },
  // `dayClass` is another function each time, and says the same until midnight.
  (before, after) =>
    (Object.keys(after) as (keyof CrewLineProps)[]).every(
      (key) => key === 'dayClass' || before[key] === after[key],
    ),
)
