import type { ReactNode } from 'react'
import { useFieldLock } from '@/shared/hooks/collab/useFieldLock'
import { classNames } from '@/shared/utils/classNames'
import { WhoIsAt } from './WhoIsAt'

interface CoEditedProps {
  /** The same on every device, such as "project.name"; elements of lists by their id, never by position. Null: no lock. */
  id: string | null
  className?: string
  children: ReactNode
}

/** Around a field of a project that several people plan: while one of them edits it, it says so and waits. */
export function CoEdited({ id, className, children }: CoEditedProps) {
  const lock = useFieldLock(id)
  return (
    <div className={classNames('co-edited', className)} data-cursor-anchor={id ?? undefined}>
      <div {...lock.lockProps}>{children}</div>
      <WhoIsAt {...lock} />
    </div>
  )
}
