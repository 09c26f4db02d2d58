import type { CSSProperties } from 'react'
import { classNames } from '@/shared/utils/classNames'
import { initialsOf } from '@/shared/utils/initialsOf'
import { Avatar } from './Avatar'
import { providerColor } from './Provider'
import './Face.css'

interface FaceProps {
  name: string
  /** A picture in place of the initials; see `Avatar`. */
  src?: string | null
  /** Place in the palette of providers, as people of one department or group share it. */
  color?: number
  size?: 'sm' | 'md' | 'lg'
  className?: string
}

/** Somebody's picture, or their initials. The name stands beside it. */
export function Face({ name, src, color = 1, size = 'sm', className }: FaceProps) {
  const look = classNames('ui-face', size !== 'sm' && `is-${size}`, className)
  if (src) return <Avatar src={src} alt="" className={look} />
  return (
    <span className={look} style={{ '--p': providerColor(color) } as CSSProperties} aria-hidden="true">
      {initialsOf(name)}
    </span>
  )
}
