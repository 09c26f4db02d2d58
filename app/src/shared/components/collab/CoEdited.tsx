import type { ReactNode } from 'react'
import { useFieldLock } from '@/shared/hooks/collab/useFieldLock'
import { classNames } from '@/shared/utils/classNames'
import { WhoIsAt } from './WhoIsAt'

interface CoEditedProps {
  /** Names the field on every device, such as "project.name"; rows by their id, never by place. Null locks nothing. */
  id: string | null
  className?: string
  children: ReactNode
}

/** Stands around a field of a project that several people plan: while one of them edits it, it says so and waits. */
export function CoEdited({ id, className, children }: CoEditedProps) {
  const lock = useFieldLock(id)
  return (
    <div className={classNames('co-edited', className)} data-cursor-anchor={id ?? undefined}>
      <div {...lock.lockProps}>{children}</div>
      <WhoIsAt {...lock} />
    </div>
  )
}
