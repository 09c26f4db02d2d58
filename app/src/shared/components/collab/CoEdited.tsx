import type { ReactNode } from 'react'
import { useFieldLock } from '@/shared/hooks/collab/useFieldLock'
import { classNames } from '@/shared/utils/classNames'
import { LockedFieldBadge } from './LockedFieldBadge'

interface CoEditedProps {
  /** The same on every device, such as "project.name"; elements of lists by their id, never by position. */
  id: string
  className?: string
  children: ReactNode
}

/** Around a field of a project that several people plan: while one of them edits it, it says so and waits. */
export function CoEdited({ id, className, children }: CoEditedProps) {
  const { holder, lockProps } = useFieldLock(id)
  return (
    <div className={classNames('co-edited', className)}>
      <div {...lockProps}>{children}</div>
      <LockedFieldBadge isActive={!!holder} holder={holder} />
    </div>
  )
}
