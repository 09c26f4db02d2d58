import type { CSSProperties } from 'react'
import { classNames } from '@/shared/utils/classNames'
import './Skeleton.css'

interface SkeletonProps {
  width?: number | string
  height?: number | string
  /** Several lines of text below each other. */
  lines?: number
  className?: string
}

/** A grey block in the shape of what loads; appears after 200 ms, so that quick loads stay calm. */
export function Skeleton({ width, height = 14, lines = 1, className }: SkeletonProps) {
  const block = (style: CSSProperties, key?: number) => (
    <span key={key} className={classNames('ui-skeleton', className)} style={style} aria-hidden="true" />
  )
  if (lines === 1) return block({ width, height })
  return (
    <span className="ui-skeleton-lines">
      {Array.from({ length: lines }, (_, line) =>
        block({ width: line === lines - 1 ? '60%' : width, height }, line),
      )}
    </span>
  )
}
