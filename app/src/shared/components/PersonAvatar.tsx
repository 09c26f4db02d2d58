import type { CSSProperties } from 'react'
import { useState } from 'react'
import { classNames } from '@/shared/utils/classNames'
import { initialsOf } from '@/shared/utils/initialsOf'
import './PersonAvatar.css'
import { providerColor } from './Provider'

/** People keep their colour wherever they turn up. */
export function personColor(uid: string): string {
  let sum = 0
  for (const character of uid) sum = (sum * 31 + (character.codePointAt(0) ?? 0)) % 100_003
  return providerColor(sum + 1)
}

interface PersonAvatarProps {
  uid: string
  /** Name of the person, or their address where nobody knows the name. */
  name: string
  photoURL?: string | null
  className?: string
}

/** Somebody with an account: their picture, else their initials. Their name stands beside it. */
export function PersonAvatar({ uid, name, photoURL, className }: PersonAvatarProps) {
  const [hasFailed, setHasFailed] = useState(false)
  const isShown = !!photoURL && /^https?:/.test(photoURL) && !hasFailed
  return (
    <span
      className={classNames('ui-person', className)}
      style={{ '--p': personColor(uid) } as CSSProperties}
      title={name}
      aria-hidden="true"
    >
      {isShown ? <img src={photoURL} alt="" onError={() => setHasFailed(true)} /> : initialsOf(name)}
    </span>
  )
}
