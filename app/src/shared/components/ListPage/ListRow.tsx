import { ArrowDown, ArrowUp } from 'lucide-react'
import type { CSSProperties } from 'react'
import { classNames } from '@/shared/utils/classNames'
import { Marked } from '../Marked'
import { useListContext } from './listContext'
import type { ListColumn, ListGroup, ListSorting } from './listTypes'
import './ListRow.css'

const styles = new Map<number, CSSProperties>()
/** The style of a column of that width. Rows share one object, so that none is drawn again for it. */
function styleOf(width: number | undefined): CSSProperties | undefined {
  if (width === undefined) return undefined
  const style = styles.get(width) ?? { flex: `0 0 ${width}px` }
  styles.set(width, style)
  return style
}

const classOf = ({ onPhone, isPhoneOnly, isNumber, from }: Omit<ListColumn<never>, 'cell'>) =>
  classNames(
    'cell',
    onPhone ? `on-${onPhone}` : 'not-on-phone',
    isNumber && 'number',
    from && `from-${from}`,
    isPhoneOnly && 'phone-only',
  )

/** A row is drawn by plain elements. The number holds where a narrow list leaves out columns. */
const cellAt = (index: number, isHead = false) => ({
  role: isHead ? 'columnheader' : 'gridcell',
  'aria-colindex': index + 1,
})

/** One entry: its checkbox and its columns, on phones in two lines. */
export function ListRow({ entry }: { entry: { id: string } }) {
  const { columns, press, select, query } = useListContext()
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the row around it reads the keys
    // biome-ignore lint/a11y/useKeyWithClickEvents: as above
    <div
      className="ui-list-row"
      data-tour="list-row"
      // Buttons and links in a row do their own job.
      onClick={(event) =>
        !(event.target as Element).closest('button, a, input, label') && press(entry.id, event)
      }
    >
      <span
        className="ui-check"
        aria-hidden="true"
        onClick={(event) => {
          event.stopPropagation()
          select(entry.id, event)
        }}
      />
      {columns.map((column, index) => {
        const content = column.cell(entry)
        const isText = typeof content !== 'object'
        return (
          <span
            key={column.id}
            {...cellAt(index)}
            className={classNames(classOf(column), isText && 'clip')}
            title={isText && content ? String(content) : undefined}
            style={styleOf(column.width)}
          >
            {isText && column.onPhone === 'name' ? (
              <b>
                <Marked text={String(content)} query={query} />
              </b>
            ) : (
              content
            )}
          </span>
        )
      })}
    </div>
  )
}

/** Heads a group, with what its columns add up to. */
export function ListGroupHead({ title, cells, entries }: ListGroup<unknown>) {
  const { columns } = useListContext()
  return (
    <div className="gear-cat ui-list-row is-head">
      <span className="title" {...cellAt(0)}>
        <b className="clip">{title}</b>
        <span className="muted">{entries.length}</span>
      </span>
      {cells &&
        columns.map((column, index) => (
          <span
            key={column.id}
            {...(cells[column.id] !== undefined && cellAt(index))}
            className={classOf(column)}
            style={styleOf(column.width)}
          >
            {cells[column.id]}
          </span>
        ))}
    </div>
  )
}

/** Names the columns for screen readers, in the list itself: what is seen above it belongs to no table. */
export function ColumnHeads() {
  const { columns } = useListContext()
  return (
    <div className="ui-list-row">
      {columns.map((column, index) => (
        <span key={column.id} {...cellAt(index, !!column.label)} className={classOf(column)}>
          {column.label}
        </span>
      ))}
    </div>
  )
}

interface ListCaptionsProps {
  columns: readonly ListColumn<never>[]
  sorting?: ListSorting | undefined
}

/** Names the columns above a list. */
export const ListCaptions = ({ columns, sorting }: ListCaptionsProps) => (
  <div className="ui-list-captions" aria-hidden={!sorting || undefined}>
    <div className="ui-list-row">
      {columns.map((column) => (
        <span key={column.id} className={classNames(classOf(column), 'clip')} style={styleOf(column.width)}>
          {sorting && column.isSortable ? <SortButton column={column} sorting={sorting} /> : column.label}
        </span>
      ))}
    </div>
  </div>
)

function SortButton({ column, sorting }: { column: ListColumn<never>; sorting: ListSorting }) {
  const isCurrent = sorting.columnId === column.id
  const Arrow = sorting.direction === 'asc' ? ArrowUp : ArrowDown
  return (
    <button type="button" aria-pressed={isCurrent} onClick={() => sorting.onToggle(column.id)}>
      {column.label}
      {isCurrent && <Arrow />}
    </button>
  )
}
