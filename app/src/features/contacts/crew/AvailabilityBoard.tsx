import { dayNumber } from '@common/wallTime'
import { ChevronLeft, ChevronRight, OctagonAlert, TriangleAlert, Users } from 'lucide-react'
import { memo } from 'react'
import type { DayCell, DayState } from '@/data/crew-availability'
import { type Translate, useTranslation } from '@/i18n'
import { Button, ButtonLink, EmptyState, IconButton, Menu, StatusMark } from '@/shared/components'
import { CrewTable } from '@/shared/components/CrewTable'
import { useDayFormats } from '@/shared/hooks/ui/useDayFormats'
import { isWeekend } from '@/shared/utils/calendarDays'
import { classNames } from '@/shared/utils/classNames'
import { formatDate, formatDateSpan, toIsoDay } from '@/shared/utils/dates'
import { useWayToCrew } from '../details/useWayToCrew'
import type { BoardRow, useCrewAvailability } from './useCrewAvailability'
import './AvailabilityBoard.css'

const statusLabel = (t: Translate, status: DayState): string => {
  switch (status) {
    case 'free':
      return t('contacts.board.free', 'Free')
    case 'unknown':
      return t('contacts.board.notKnown', 'Not booked, no days away known')
    case 'booked':
      return t('contacts.board.booked', 'Booked')
    case 'double_booked':
      return t('contacts.board.doubleBooked', 'Booked twice')
    case 'unavailable':
      return t('contacts.board.unavailable', 'Away')
    case 'conflict':
      return t('contacts.board.conflict', 'Booked, but away')
  }
}

const Glyph = ({ status }: { status: DayState }) => {
  if (status === 'booked') return <StatusMark level="full" />
  if (status === 'double_booked') return <TriangleAlert />
  if (status === 'unavailable') return <StatusMark level="struck" />
  return status === 'conflict' ? <OctagonAlert /> : null
}

function describe(t: Translate, { date, status, projects, reason }: DayCell): string {
  const detail = projects.length ? projects.map(({ name }) => name).join(', ') : reason
  return `${formatDate(date)} · ${statusLabel(t, status)}${detail && ` – ${detail}`}`
}

interface AvailabilityBoardProps {
  board: ReturnType<typeof useCrewAvailability>
  onEditNotes: (row: BoardRow) => void
}

/** Four weeks with everybody who is booked, noted or connected. */
export function AvailabilityBoard({ board, onEditNotes }: AvailabilityBoardProps) {
  const { t } = useTranslation()
  const { rows, days, unlinked } = board
  const today = toIsoDay()
  const { weekday } = useDayFormats()
  return (
    <>
      <div className="crew-board-tools">
        <b className="grow">{formatDateSpan(days[0], days.at(-1))}</b>
        <IconButton
          icon={ChevronLeft}
          label={t('contacts.board.earlier', 'Earlier weeks')}
          onClick={() => board.step(-4)}
        />
        <Button disabled={board.isThisWeek} onClick={board.showToday}>
          {t('contacts.board.today', 'Today')}
        </Button>
        <IconButton
          icon={ChevronRight}
          label={t('contacts.board.later', 'Later weeks')}
          onClick={() => board.step(4)}
        />
      </div>
      {rows.length === 0 ? (
        <EmptyState
          isOfRecords
          illustration="calendar"
          title={t('contacts.board.empty', 'Nobody is booked yet')}
          description={t(
            'contacts.board.emptyText',
            'People stand here once they are on the crew of a project with shooting days.',
          )}
        >
          <WayToCrew />
        </EmptyState>
      ) : (
        <CrewTable className="crew-board" aria-label={t('contacts.board.title', 'Availability')}>
          <thead>
            <tr>
              <th scope="col">{t('contacts.name', 'Name')}</th>
              {days.map((day) => (
                <th
                  key={day}
                  scope="col"
                  className={classNames(
                    day === today && 'is-today',
                    isWeekend(dayNumber(day)) && 'is-weekend',
                  )}
                >
                  <small>{weekday(dayNumber(day)).slice(0, 2)}</small>
                  {Number(day.slice(8))}.
                </th>
              ))}
            </tr>
          </thead>
          <tbody>
            {rows.map((row) => (
              <Line key={row.contactId} row={row} today={today} onEditNotes={onEditNotes} />
            ))}
          </tbody>
        </CrewTable>
      )}
      {unlinked.length > 0 && (
        <p className="muted crew-board-others">
          {t('contacts.board.unlinked', 'In crews without a contact: {names}', {
            names: unlinked
              .map(({ name, roles, projects }) => `${name} (${[...roles, ...projects].join(', ')})`)
              .join('; '),
          })}
        </p>
      )}
    </>
  )
}

/** The crews in which people can be booked. */
function WayToCrew() {
  const { t } = useTranslation()
  const { items = [] } = useWayToCrew()
  if (!items.length)
    return <ButtonLink to="/">{t('errors.notFound.actions.dashboard', 'Go to dashboard')}</ButtonLink>
  return (
    <Menu trigger={<Button icon={Users}>{t('contacts.board.toCrew', 'Open a crew')}</Button>} items={items} />
  )
}

interface LineProps {
  row: BoardRow
  today: string
  onEditNotes: (row: BoardRow) => void
}

const Line = memo(function Line({ row, today, onEditNotes }: LineProps) {
  const { t } = useTranslation()
  const facts = [row.role, row.linkedUserId && t('contacts.board.connected', 'connected')].filter(Boolean)
  return (
    <tr>
      <th scope="row">
        <button
          type="button"
          title={t('contacts.board.editNotes', 'Edit unavailability notes')}
          onClick={() => onEditNotes(row)}
        >
          <span className="clip">{row.name || t('contacts.board.unknown', 'Unknown')}</span>
          <small className="muted clip">{facts.join(' · ')}</small>
        </button>
      </th>
      {row.days.map((cell) => (
        <td
          key={cell.date}
          data-status={cell.status}
          title={describe(t, cell)}
          className={classNames(
            cell.date === today && 'is-today',
            isWeekend(dayNumber(cell.date)) && 'is-weekend',
          )}
        >
          <span className="sr-only">{describe(t, cell)}</span>
          <Glyph status={cell.status} />
        </td>
      ))}
    </tr>
  )
})
