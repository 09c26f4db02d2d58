import type { ReactNode } from 'react'

export interface ListColumn<Entry> {
  id: string
  /** Heads the column; rows of a list that needs no captions do without. */
  label?: ReactNode
  cell: (entry: Entry) => ReactNode
  /** Width in pixels; without it the column shares what the others leave. */
  width?: number
  isNumber?: boolean
  /** Width of the list, in pixels, from which the column shows: beside an open entry there is less room. */
  from?: 560 | 780 | 960
  /**
   * Rows have two lines on phones, and show only columns with a place: the `name` with a `detail` below it, a value at
   * the `end` with another one `below`; and across both lines a picture at the `start` or buttons at the `side`. A name
   * that is a text shows what was searched for.
   */
  onPhone?: 'name' | 'detail' | 'end' | 'below' | 'start' | 'side'
  /** Pressing the column's caption sorts the list by it. */
  isSortable?: boolean
  /** The column only shows on phones. */
  isPhoneOnly?: boolean
}

/** The column by which a list is sorted, and how to change that. */
export interface ListSorting {
  columnId: string
  direction: 'asc' | 'desc'
  onToggle: (columnId: string) => void
}

export interface ListGroup<Entry> {
  id: string
  /** Title above the rows; a plain list has none. */
  title?: string
  /** Figures in the line of the title, by column, such as totals. */
  cells?: Readonly<Record<string, ReactNode>>
  entries: readonly Entry[]
}
