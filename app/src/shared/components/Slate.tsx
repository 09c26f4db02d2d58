import type { ReactNode } from 'react'
import { classNames } from '@/shared/utils/classNames'
import './Slate.css'

/** Three to five facts side by side, as on a clapperboard; stands at the head of every record. */
export function Slate({ className, children }: { className?: string; children: ReactNode }) {
  return <dl className={classNames('ui-slate', className)}>{children}</dl>
}

/** One fact of a `Slate`, with its caption. */
export function SlateCell({
  caption,
  unit,
  className,
  children,
}: {
  caption: ReactNode
  /** Unit in small type behind the value. */
  unit?: ReactNode
  className?: string
  children: ReactNode
}) {
  return (
    <div className={className}>
      <dt className="caps">{caption}</dt>
      <dd className="v">
        {children}
        {unit && <small>{unit}</small>}
      </dd>
    </div>
  )
}
