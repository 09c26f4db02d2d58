import type { ReactNode } from 'react'
import { classNames } from '@/shared/utils/classNames'
import './ResultCard.css'

interface ResultCardProps {
  /** A rendered icon. */
  icon?: ReactNode
  title: string
  value: ReactNode
  unit?: string
  /** A single line; what doesn't fit is in its tooltip. */
  detail?: string
  footnote?: ReactNode
  accent?: 'brand' | 'success' | 'warning'
  /** Phones and tablets leave the card out. */
  isExtra?: boolean
}

/** The figures that support a tool's answer, two to four side by side. */
export function ResultCards({ children }: { children: ReactNode }) {
  return <dl className="tool-results">{children}</dl>
}

export function ResultCard({
  icon,
  title,
  value,
  unit,
  detail,
  footnote,
  accent = 'brand',
  isExtra,
}: ResultCardProps) {
  return (
    <div className={classNames(accent, isExtra && 'extra')}>
      <dt className="caps">
        {icon}
        {title}
      </dt>
      <dd className="value">
        {value}
        {unit && <small> {unit}</small>}
      </dd>
      {detail && (
        <dd className="clip" title={detail}>
          {detail}
        </dd>
      )}
      {footnote && <dd className="footnote">{footnote}</dd>}
    </div>
  )
}
