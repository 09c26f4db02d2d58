import type { ReactNode } from 'react'
import { CoEdited } from '@/shared/components/collab/CoEdited'
import './FieldRow.css'

interface FieldRowProps {
  title: string
  /** One person at a time edits a step: its fields choose from what the others allow. */
  id: string
  children: ReactNode
}

/** The fields of one step, beside its name. No legend: WebKit sets one above the grid instead of into it. */
export const FieldRow = ({ title, id, children }: FieldRowProps) => (
  <CoEdited id={id}>
    <fieldset className="package-row whole-names" aria-label={title}>
      <div className="title" aria-hidden>
        {title}
      </div>
      {children}
    </fieldset>
  </CoEdited>
)
