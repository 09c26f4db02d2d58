/*
 * Shows the takes of one shooting day under a header that folds them away. While the day is open,
 * its rows are grouped by camera and roll: a narrow screen gets a section of cards for each roll,
 * a wider one a single table with the same takes in the same order. The parent holds whether the
 * day is open, and the callbacks for a take pass through here unchanged to the cards or the table.
 */
import { useMemo } from 'react'
import { groupCameraLogsByRoll, type ShownColumn, type TakesOfDay } from '@/data/camera-logs'
import type { CameraLogRow } from '@/data/records/project-sections/cameraLogs'
import { useTranslation } from '@/i18n'
import { GroupHeader } from '@/shared/components'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { formatPeriodInWords } from '@/shared/utils/dates'
import { CameraMark } from './CameraMark'
import { TakeCard } from './TakeCard'
import { TakeTable } from './TakeTable'
import './DayOfTakes.css'

/**
 * Cards and tables take the same callbacks, so a day can hand them on in one spread.
 */
export interface TakeActions {
  /** Whoever only reads the project can still open a take. */
  canEdit: boolean
  onOpen: (row: CameraLogRow) => void
  onCircle: (row: CameraLogRow) => void
  onMenu: (row: CameraLogRow, button: Element) => void
}

interface DayOfTakesProps extends TakeActions {
  day: TakesOfDay
  columns: readonly ShownColumn[]
  isOpen: boolean
  onToggle: (open: boolean) => void
  /** The take that was logged last. */
  newId: string | null
  /** Takes that another one has the number of. */
  doubled: ReadonlySet<string>
}

/** One shooting day by camera and roll: cards on phones, else a table. */
export function DayOfTakes({ day, columns, isOpen, onToggle, newId, doubled, ...actions }: DayOfTakesProps) {
  const { t, tPlural, locale } = useTranslation()
  // At 767 pixels the cards are shown, at 768 the table.
  const isPhone = useMediaQuery('(max-width: 767px)')
  const { date, rows } = day
  // Only the first group is read, so `rows` must all belong to one day; takes of a second group
  // would be left out. Without rows there is no group, and an empty list stands in for its
  // cameras.
  const cameras = useMemo(() => groupCameraLogsByRoll(rows)[0]?.cameras ?? [], [rows])
  // Wording a date takes a millisecond, and each new take renders all days.
  const dayInWords = useMemo(() => formatPeriodInWords(date, date, locale), [date, locale])
  // An empty wording would leave the header blank and the section and table without a label, so
  // this text steps in.
  const name = dayInWords || t('cameraLogs.noDate', 'No date')
  return (
    <section className="day-of-takes" aria-label={name}>
      <GroupHeader
        name={name}
        isOpen={isOpen}
        onToggle={onToggle}
        detail={tPlural('cameraLogs.count', rows.length, { one: '{count} take', other: '{count} takes' })}
      />
      {isOpen &&
        (isPhone ? (
          cameras.map(({ camera, rolls }) =>
            rolls.map(({ roll, rows: takes }) => (
              <section key={`${camera}/${roll}`}>
                <h3>
                  <CameraMark letter={camera} />
                  {roll ? t('cameraLogs.roll', 'Roll {roll}', { roll }) : t('cameraLogs.noRoll', 'No roll')}
                </h3>
                <ul>
                  {takes.map((row) => (
                    <TakeCard
                      key={row.id}
                      row={row}
                      isNew={row.id === newId}
                      isDoubled={doubled.has(row.id)}
                      {...actions}
                    />
                  ))}
                </ul>
              </section>
            )),
          )
        ) : (
          <TakeTable
            label={name}
            columns={columns}
            rows={cameras.flatMap(({ rolls }) => rolls.flatMap((roll) => roll.rows))}
            newId={newId}
            doubled={doubled}
            {...actions}
          />
        ))}
    </section>
  )
}
