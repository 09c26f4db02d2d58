import type { ReactNode } from 'react'
import './FieldRow.css'

/** The fields of one step, beside its name. No legend: WebKit sets one above the grid instead of into it. */
export const FieldRow = ({ title, children }: { title: string; children: ReactNode }) => (
  <fieldset className="package-row whole-names" aria-label={title}>
    <div className="title" aria-hidden>
      {title}
    </div>
    {children}
  </fieldset>
)
