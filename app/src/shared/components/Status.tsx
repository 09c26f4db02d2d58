import { TriangleAlert } from 'lucide-react'
import type { ReactNode } from 'react'
import { classNames } from '@/shared/utils/classNames'
import './Status.css'

/**
 * How far something has come: ring (not begun), half (under way), full (settled), struck (called off),
 * triangle (a person has to act). Every workflow maps its states onto these.
 */
export type StatusLevel = 'ring' | 'half' | 'full' | 'struck' | 'triangle'

const looks: Record<StatusLevel, string> = {
  ring: 'needed',
  half: 'requested',
  full: 'approved',
  struck: 'canceled',
  triangle: 'requested',
}

/** Only the mark of a level; `Status` has the word too. */
export function StatusMark({ level }: { level: StatusLevel }) {
  if (level === 'triangle') return <TriangleAlert />
  const ring = <circle cx="8" cy="8" r="5.75" fill="none" stroke="currentColor" strokeWidth="1.5" />
  return (
    <svg className="ui-mark" viewBox="0 0 16 16" aria-hidden="true">
      {level === 'full' ? (
        <>
          <circle cx="8" cy="8" r="6.5" fill="currentColor" />
          <path className="tick" d="M5 8.2 7.2 10.4 11 6" />
        </>
      ) : (
        ring
      )}
      {level === 'half' && <path d="M8 2.25a5.75 5.75 0 0 0 0 11.5z" fill="currentColor" />}
      {level === 'struck' && <path d="M4 12 12 4" stroke="currentColor" strokeWidth="1.5" />}
    </svg>
  )
}

interface StatusProps {
  level: StatusLevel
  /** The word for the level. */
  children: ReactNode
  /** Nobody has to act, whatever the level: for papers that were sent or called off. */
  isQuiet?: boolean
  /** Shows only the mark on phones; screen readers still get the word. */
  compact?: boolean
  className?: string
}

/** How far something has come, as a mark and a word. */
export function Status({ level, children, isQuiet = false, compact = true, className }: StatusProps) {
  return (
    <span className={classNames('ui-status', looks[level], isQuiet && 'is-quiet', className)}>
      <StatusMark level={level} />
      <span className={classNames('st', compact && 'is-compact')}>{children}</span>
    </span>
  )
}
