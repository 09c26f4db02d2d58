import type { ReactNode } from 'react'
import { classNames } from '@/shared/utils/classNames'
import './Badge.css'

export type Tone = 'success' | 'warning' | 'error' | 'info' | 'brand'

/** One or two words on a faint tint; at most two in a row. */
export function Badge({
  tone,
  title,
  className,
  children,
}: {
  /** Colour of the badge; without one it is grey. */
  tone?: Tone
  title?: string
  className?: string
  children: ReactNode
}) {
  return (
    <span className={classNames('ui-badge', tone && `tone-${tone}`, className)} title={title}>
      {children}
    </span>
  )
}
