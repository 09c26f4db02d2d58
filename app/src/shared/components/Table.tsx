import { ArrowDown, ArrowUp } from 'lucide-react'
import type { KeyboardEvent, MouseEvent, ReactNode } from 'react'
import { classNames } from '@/shared/utils/classNames'
import './Table.css'

export interface Column<Row> {
  id: string
  /** Caption of the column, with the unit, so that the values can do without. */
  label: string
  render: (row: Row) => ReactNode
  /** Numbers stand at the right. */
  isNumber?: boolean
  isSortable?: boolean
  /** The column isn't shown on phones. */
  isExtra?: boolean
  /** Width as CSS writes it. */
  width?: string
}

export interface Sorting {
  column: string
  direction: 'ascending' | 'descending'
}

interface TableProps<Row extends { id: string }> {
  /** What the table lists. */
  label: string
  columns: readonly Column<Row>[]
  rows: readonly Row[]
  sorting?: Sorting
  onSort?: (sorting: Sorting) => void
  /** Called when somebody opens a row: with a click, or Enter on the focused one. */
  onOpen?: (row: Row) => void
  /** The row whose details are shown beside the table. */
  currentId?: string | null
  /** A last line, such as totals: one cell for each column. */
  footer?: readonly ReactNode[]
  className?: string
}

/** Records in columns. For hundreds of rows use `GroupedList`, which draws only what is seen. */
export function Table<Row extends { id: string }>({
  label,
  columns,
  rows,
  sorting,
  onSort,
  onOpen,
  currentId,
  footer,
  className,
}: TableProps<Row>) {
  const cellClass = (column: Column<Row> | undefined) =>
    classNames(column?.isNumber && 'number', column?.isExtra && 'desk-cell') || undefined
  const handleKey = (event: KeyboardEvent<HTMLTableRowElement>, row: Row) => {
    if (event.target !== event.currentTarget) return
    const { nextElementSibling, previousElementSibling } = event.currentTarget
    const targets: Record<string, Element | null> = {
      ArrowDown: nextElementSibling,
      ArrowUp: previousElementSibling,
    }
    if (event.key === 'Enter') onOpen?.(row)
    else if (!Object.hasOwn(targets, event.key)) return
    else (targets[event.key] as HTMLElement | null)?.focus()
    event.preventDefault()
  }
  const handleClick = (event: MouseEvent, row: Row) => {
    // Buttons and links in a row do their own job.
    if (!(event.target as Element).closest('button, a, input, label')) onOpen?.(row)
  }
  return (
    <table className={classNames('ui-table', onOpen && 'opens', className)} aria-label={label}>
      <thead>
        <tr>
          {columns.map((column) => {
            const direction = sorting?.column === column.id ? sorting.direction : undefined
            const next = direction === 'ascending' ? 'descending' : 'ascending'
            return (
              <th
                key={column.id}
                scope="col"
                className={cellClass(column)}
                style={{ width: column.width }}
                aria-sort={direction}
              >
                {column.isSortable && onSort ? (
                  <button type="button" onClick={() => onSort({ column: column.id, direction: next })}>
                    {column.label}
                    {direction === 'ascending' && <ArrowUp />}
                    {direction === 'descending' && <ArrowDown />}
                  </button>
                ) : (
                  column.label
                )}
              </th>
            )
          })}
        </tr>
      </thead>
      <tbody>
        {rows.map((row) => (
          <tr
            key={row.id}
            aria-current={row.id === currentId || undefined}
            {...(onOpen && {
              tabIndex: 0,
              onClick: (event: MouseEvent) => handleClick(event, row),
              onKeyDown: (event: KeyboardEvent<HTMLTableRowElement>) => handleKey(event, row),
            })}
          >
            {columns.map((column) => (
              <td key={column.id} className={cellClass(column)}>
                {column.render(row)}
              </td>
            ))}
          </tr>
        ))}
      </tbody>
      {footer && (
        <tfoot>
          <tr>
            {columns.map((column, index) => (
              <td key={column.id} className={cellClass(column)}>
                {footer[index]}
              </td>
            ))}
          </tr>
        </tfoot>
      )}
    </table>
  )
}
