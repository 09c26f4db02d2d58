import type { PointerEvent, ReactNode } from 'react'
import { classNames } from '@/shared/utils/classNames'
import './ListPage.css'

interface ListPageProps {
  /** The title with its actions. */
  head: ReactNode
  /** `Facets`: what part of the list is shown. */
  facets?: ReactNode
  /** The search and the order; they stay on screen above the list. */
  tools: ReactNode
  /** The list, or why there is none. */
  children: ReactNode
  /** `DetailPanel` of the open entry. */
  panel?: ReactNode
  /** Rows show their checkboxes. */
  isSelecting?: boolean
  /** What floats above it all, such as a bulk bar or a dialog. */
  above?: ReactNode
  className?: string
  onRowsPointerDown?: (event: PointerEvent<HTMLElement>) => void
}

/** A long list with its filters on the left and the open entry on the right. */
export const ListPage = ({
  head,
  facets,
  tools,
  children,
  panel,
  isSelecting,
  above,
  className,
  onRowsPointerDown,
}: ListPageProps) => (
  <div className={classNames('ui-list-page', className)} data-selecting={isSelecting || undefined}>
    {head}
    <div className="columns">
      {facets}
      <div className="list ui-card">
        <div className="tools">{tools}</div>
        <div className="rows" onPointerDown={onRowsPointerDown}>
          {children}
        </div>
      </div>
      {panel}
    </div>
    {above}
  </div>
)
