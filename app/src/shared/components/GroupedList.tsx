import {
  defaultRangeExtractor,
  type Range,
  useWindowVirtualizer,
  type VirtualItem,
} from '@tanstack/react-virtual'
import {
  type ComponentProps,
  type KeyboardEvent,
  memo,
  type ReactNode,
  type Ref,
  useCallback,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useLayoutEffect,
  useMemo,
  useReducer,
  useRef,
  useState,
} from 'react'
import { keepTextUnmarked } from '@/shared/hooks/ui/useRangeSelection'
import { classNames } from '@/shared/utils/classNames'
import './GroupedList.css'

export interface RowGroup<Row> {
  id: string
  /** A `GroupHeader`, which sticks to the top while its rows pass; nothing for a plain list. */
  header?: ReactNode
  /** Rows of the group; a folded one has none. */
  rows: readonly Row[]
  /** Stands below the rows, such as a row for adding. */
  footer?: ReactNode
}

export interface GroupedListHandle {
  /** Brings a row into view and focuses it, also when it is not drawn yet. */
  focusRow: (id: string) => void
}

interface GroupedListProps<Row extends { id: string }> {
  /** Name of the list for screen readers. */
  label: string
  groups: readonly RowGroup<Row>[]
  /** Draws a row. Keep this the same function, so that scrolling draws no row again. */
  renderRow: (row: Row) => ReactNode
  /** Keys pressed on the row itself: Enter, Space, Delete. The arrows, Home, End and the page keys are taken. */
  onRowKeyDown?: (event: KeyboardEvent<HTMLElement>, row: Row) => void
  /** The height of a row that was not measured yet. */
  rowHeight?: number
  headerHeight?: number
  /**
   * Rows that are exactly `rowHeight` high, or `true` for all; headers then keep to their height as well. They need
   * no measuring, which makes the browser lay out the page once more.
   */
  isExact?: true | ((row: Row) => boolean)
  /** Lists up to this length are drawn whole: the browser's search and printing then find everything. */
  drawnWhole?: number
  rowClassName?: (row: Row) => string | undefined
  selectedIds?: ReadonlySet<string>
  /** Rows and headers bring a `gridcell` for each column; otherwise each is one cell. */
  hasCells?: boolean
  /** Heads of the columns for screen readers, each a `columnheader`. */
  columnHeads?: ReactNode
  className?: string
  ref?: Ref<GroupedListHandle>
}

interface Entry<Row> {
  key: string
  group: number
  part: 'header' | 'row' | 'footer'
  row?: Row
}

/** Everything that the list draws, one below the other, and where what stands in it. */
function layOut<Row extends { id: string }>(groups: readonly RowGroup<Row>[]) {
  const entries: Entry<Row>[] = []
  const rowPositions: number[] = []
  const footers: number[] = []
  const spans = groups.map(({ id, header, rows, footer }, group) => {
    const first = entries.length
    if (header) entries.push({ key: `header ${id}`, group, part: 'header' })
    for (const row of rows) {
      rowPositions.push(entries.length)
      entries.push({ key: row.id, group, part: 'row', row })
    }
    if (footer) {
      footers.push(entries.length)
      entries.push({ key: `footer ${id}`, group, part: 'footer' })
    }
    return [first, entries.length - 1] as const
  })
  return { entries, rowPositions, footers, spans }
}

// The parts of the grid that plain elements play.
const roles = {
  group: { role: 'rowgroup' },
  row: { role: 'row' },
  cell: { role: 'gridcell', className: 'contents' },
  /** Around cells that the content brings. */
  cells: { className: 'contents' },
}

/** What the bars above and below the page cover, as the styles say of each row: on phones it is a third of the screen. */
function roomAround(row: Element | null | undefined) {
  const { scrollMarginTop = '', scrollMarginBottom = '' } = row ? getComputedStyle(row) : {}
  const scrollPaddingStart = Number.parseFloat(scrollMarginTop)
  const scrollPaddingEnd = Number.parseFloat(scrollMarginBottom)
  return scrollPaddingStart && scrollPaddingEnd ? { scrollPaddingStart, scrollPaddingEnd } : undefined
}

/** A list of any length, drawn only where the window shows it. */
export function GroupedList<Row extends { id: string }>({
  label,
  groups,
  renderRow,
  onRowKeyDown,
  rowHeight = 34,
  headerHeight = 34,
  isExact,
  drawnWhole = 80,
  rowClassName,
  selectedIds,
  hasCells = false,
  columnHeads,
  className,
  ref,
}: GroupedListProps<Row>) {
  const list = useRef<HTMLDivElement>(null)
  const [scrollMargin, setScrollMargin] = useState(0)
  /** The row where somebody is, or was last. */
  const [activeId, setActiveId] = useState<string | null>(null)
  const [focusedId, setFocusedId] = useState<string | null>(null)

  const { entries, rowPositions, footers, spans } = useMemo(() => layOut(groups), [groups])

  // Some rows are drawn wherever the page is: the one with the focus, its neighbours for the arrows, and the footers,
  // in which somebody may be typing.
  const kept = useMemo(() => {
    const place =
      focusedId === null ? -1 : rowPositions.findIndex((index) => entries[index]?.key === focusedId)
    return [...(place < 0 ? [] : rowPositions.slice(Math.max(0, place - 1), place + 2)), ...footers]
  }, [entries, rowPositions, footers, focusedId])
  const rangeExtractor = useCallback(
    (range: Range) =>
      [...new Set([...defaultRangeExtractor(range), ...kept])]
        .filter((index) => index < range.count)
        .sort((a, b) => a - b),
    [kept],
  )

  // The list moves when something above it appears or goes.
  useLayoutEffect(() => {
    const measure = () => {
      const top = list.current?.getBoundingClientRect().top ?? 0
      setScrollMargin(Math.round(top + window.scrollY))
    }
    measure()
    const observer = new ResizeObserver(measure)
    observer.observe(document.body)
    return () => observer.disconnect()
  }, [])

  // These functions stay the same: with others all rows are measured anew, at each step of scrolling.
  const measures = useMemo(
    () => ({
      getItemKey: (index: number) => entries[index]?.key ?? index,
      estimateSize: (index: number) => (entries[index]?.part === 'header' ? headerHeight : rowHeight),
    }),
    [entries, headerHeight, rowHeight],
  )
  const isScrolling = useRef(false)
  const room = useRef({ scrollPaddingStart: 120, scrollPaddingEnd: 80 })
  const virtualizer = useWindowVirtualizer({
    count: entries.length,
    ...measures,
    // Without a size the first drawing has no rows, and the browser lays out the page twice.
    initialRect: { width: window.innerWidth, height: window.innerHeight },
    // Rows out of sight are needed only for scrolling; at rest they would hold up each change of the list.
    overscan: entries.length <= drawnWhole ? drawnWhole : isScrolling.current ? 8 : 3,
    onChange: (instance) => {
      isScrolling.current = instance.isScrolling
    },
    scrollMargin,
    ...room.current,
    rangeExtractor,
  })

  const measure = virtualizer.measureElement
  const wanted = useRef<string | null>(null)
  const focusRow = (id: string) => {
    const index = entries.findIndex((entry) => entry.part === 'row' && entry.key === id)
    if (index < 0) return
    setActiveId(id)
    room.current = roomAround(list.current?.querySelector('[data-row-id]')) ?? room.current
    virtualizer.setOptions({ ...virtualizer.options, ...room.current })
    virtualizer.scrollToIndex(index)
    wanted.current = id
    focusWanted()
  }
  const focusWanted = () => {
    if (wanted.current === null) return
    const row = list.current?.querySelector<HTMLElement>(`[data-row-id="${CSS.escape(wanted.current)}"]`)
    if (!row) return
    wanted.current = null
    row.focus({ preventScroll: true })
  }
  // A row far away is drawn only after the page has scrolled there.
  useEffect(focusWanted)
  useImperativeHandle(ref, () => ({ focusRow }))

  // Undo, a deletion or another device may take away the row where somebody is: the one in its place follows.
  const activePlace = useRef(0)
  const keepPlace = useEffectEvent(() => {
    if (activeId === null) return
    const place = rowPositions.findIndex((index) => entries[index]?.key === activeId)
    if (place >= 0) {
      activePlace.current = place
      return
    }
    const next = entries[rowPositions[activePlace.current] ?? rowPositions.at(-1) ?? -1]
    if (!next) return
    if (focusedId === activeId && document.activeElement === document.body) focusRow(next.key)
    else setActiveId(next.key)
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: other rows or another place are the reason to look
  useEffect(() => keepPlace(), [entries, activeId])

  const handleKey = (event: KeyboardEvent<HTMLElement>, row: Row) => {
    if (event.target !== event.currentTarget) return
    const place = rowPositions.findIndex((index) => entries[index]?.key === row.id)
    const last = rowPositions.length - 1
    const page = Math.max(1, Math.floor((window.innerHeight * 0.8) / rowHeight))
    const targets: Record<string, number> = {
      ArrowDown: Math.min(last, place + 1),
      ArrowUp: Math.max(0, place - 1),
      PageDown: Math.min(last, place + page),
      PageUp: Math.max(0, place - page),
      Home: 0,
      End: last,
    }
    const target = Object.hasOwn(targets, event.key) ? targets[event.key] : undefined
    const next = target === undefined ? undefined : entries[rowPositions[target] ?? -1]
    if (!next) return onRowKeyDown?.(event, row)
    event.preventDefault()
    focusRow(next.key)
  }

  const items = useFewNew(virtualizer.getVirtualItems())
  const shown = new Map<number, VirtualItem[]>()
  for (const item of items) {
    const group = entries[item.index]?.group ?? 0
    shown.set(group, [...(shown.get(group) ?? []), item])
  }
  // Tab leads to the row where somebody was; when that is out of sight, to the first in sight.
  const drawn = items.filter(({ index }) => entries[index]?.part === 'row')
  const { key: reachable } =
    drawn.find(({ key }) => key === activeId) ??
    drawn.find(({ index }) => index >= (virtualizer.range?.startIndex ?? 0)) ??
    {}

  return (
    // biome-ignore lint/a11y/useSemanticElements: a table can't be drawn in parts
    <div
      ref={list}
      role="grid"
      aria-label={label}
      aria-rowcount={rowPositions.length}
      className={classNames('ui-long-list', className)}
      style={{ height: virtualizer.getTotalSize() }}
      onMouseDown={keepTextUnmarked}
      onBlur={() => setFocusedId(null)}
    >
      {columnHeads && (
        <div {...roles.row} className="sr-only">
          {columnHeads}
        </div>
      )}
      {[...shown].map(([groupIndex, items]) => {
        const group = groups[groupIndex]
        const [first, last] = spans[groupIndex] ?? [0, 0]
        const start = virtualizer.measurementsCache[first]?.start ?? 0
        const end = virtualizer.measurementsCache[last]?.end ?? start
        if (!group) return null
        return (
          <div
            key={group.id}
            {...roles.group}
            className="group"
            style={{ top: start - scrollMargin, height: end - start }}
          >
            {group.header && (
              <Part
                ref={isExact ? undefined : measure}
                data-index={first}
                className="head"
                hasCells={hasCells}
              >
                {group.header}
              </Part>
            )}
            {items.map((item) => {
              const entry = entries[item.index]
              if (!entry || entry.part === 'header') return null
              const style = { transform: `translateY(${item.start - start}px)` }
              const common = { ref: measure, 'data-index': item.index, style }
              const { row } = entry
              if (!row) {
                return (
                  <Part key={entry.key} {...common} className="part">
                    {group.footer}
                  </Part>
                )
              }
              return (
                // biome-ignore lint/a11y/useSemanticElements: as above, no table
                <div
                  key={entry.key}
                  {...common}
                  ref={isExact === true || isExact?.(row) ? undefined : measure}
                  role="row"
                  data-row-id={row.id}
                  aria-selected={selectedIds?.has(row.id)}
                  tabIndex={row.id === reachable ? 0 : -1}
                  className={classNames('part row', rowClassName?.(row))}
                  onFocus={() => {
                    setActiveId(row.id)
                    setFocusedId(row.id)
                  }}
                  onKeyDown={(event) => handleKey(event, row)}
                >
                  <div {...(hasCells ? roles.cells : roles.cell)}>
                    <RowContent row={row} render={renderRow as (row: unknown) => ReactNode} />
                  </div>
                </div>
              )
            })}
          </div>
        )
      })}
    </div>
  )
}

// What a laptop's window shows. More would hold up the key that called for them, and fewer cost it a second frame.
const newAtOnce = 28

/** What is drawn already and the first of what is new; the rest follows in the next frame. */
function useFewNew(items: readonly VirtualItem[]): readonly VirtualItem[] {
  const drawn = useRef<ReadonlySet<VirtualItem['key']> | null>(null)
  const [, drawRest] = useReducer((count: number) => count + 1, 0)
  let added = 0
  const now = drawn.current
    ? items.filter(({ key }) => drawn.current?.has(key) || ++added <= newAtOnce)
    : items
  const isWhole = now.length === items.length
  useEffect(() => {
    drawn.current = new Set(now.map(({ key }) => key))
    if (isWhole) return
    const frame = requestAnimationFrame(drawRest)
    return () => cancelAnimationFrame(frame)
  })
  return now
}

/** What is not a record, but stands in the grid. */
const Part = ({ children, hasCells, ...rest }: ComponentProps<'div'> & { hasCells?: boolean }) => (
  <div {...roles.row} {...rest}>
    <div {...(hasCells ? roles.cells : roles.cell)}>{children}</div>
  </div>
)

const RowContent = memo(({ row, render }: { row: unknown; render: (row: unknown) => ReactNode }) =>
  render(row),
)
