/*
 * Turns the chosen columns into those of the shared table and gives it the takes of a day. Hidden
 * columns are dropped, the rest keep their order, and the menu comes last for those who can edit.
 * Most cells show the row's text, while the circle, camera, date and take have a rendering of
 * their own.
 */
import { Ellipsis } from 'lucide-react'
import { useMemo } from 'react'
import type { ShownColumn } from '@/data/camera-logs'
import type { CameraLogRow } from '@/data/records/project-sections/cameraLogs'
import { useTranslation } from '@/i18n'
import { type Column, IconButton, Table } from '@/shared/components'
import { formatDate } from '@/shared/utils/dates'
import { CameraMark } from './CameraMark'
import { CircleButton } from './CircleButton'
import type { TakeActions } from './DayOfTakes'
import { DoubledMark } from './DoubledMark'
import './TakeTable.css'

interface TakeTableProps extends TakeActions {
  label: string
  columns: readonly ShownColumn[]
  rows: readonly CameraLogRow[]
  newId: string | null
  /** Takes that another one has the number of. */
  doubled: ReadonlySet<string>
}

/** The takes of a day where there is room for their columns. */
export function TakeTable({
  label,
  columns,
  rows,
  newId,
  doubled,
  canEdit,
  onOpen,
  onCircle,
  onMenu,
}: TakeTableProps) {
  const { t } = useTranslation()
  // The columns close over the callbacks and `doubled`, so these belong in the dependencies;
  // otherwise cells would go on calling old callbacks or show old marks.
  const shown = useMemo(() => {
    // The special ids are dealt with first, so that `row[id]` is left with plain texts to show.
    const contentOf = (id: ShownColumn['id'], row: CameraLogRow) => {
      if (id === 'circled') return <CircleButton {...{ row, canEdit, onCircle }} />
      if (id === 'camera') return <CameraMark letter={row.camera} />
      if (id === 'date') return formatDate(row.date)
      if (id !== 'take') return row[id]
      return (
        <>
          <b>{row.take}</b> {doubled.has(row.id) && <DoubledMark />}
        </>
      )
    }
    const menu: Column<CameraLogRow> = {
      id: 'menu',
      label: '',
      width: '40px',
      // The pressed button goes along with the row, as `onMenu` needs both.
      render: (row) => (
        <IconButton
          icon={Ellipsis}
          label={t('cameraLogs.more', 'More for take {take}', { take: row.take ?? '' })}
          onClick={({ currentTarget }) => onMenu(row, currentTarget)}
        />
      ),
    }
    return [
      ...columns
        .filter(({ visible }) => visible)
        .map(
          ({ id, label }): Column<CameraLogRow> => ({
            id,
            label: t(`cameraLogs.columns.${id}`, label),
            render: (row) => contentOf(id, row),
          }),
        ),
      ...(canEdit ? [menu] : []),
    ]
  }, [columns, t, canEdit, onCircle, onMenu, doubled])
  return (
    <div className="take-table">
      <Table label={label} columns={shown} rows={rows} onOpen={onOpen} currentId={newId} />
    </div>
  )
}
