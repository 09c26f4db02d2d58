import type { ReactNode } from 'react'
import { Entries, type EntriesProps } from './Entries'
import './ReportFrame.css'

/** The figures of a report, and beside them the receipts behind the open one. */
export function ReportBody({ children, ...open }: EntriesProps & { children: ReactNode }) {
  return (
    <div className={open.title === undefined ? 'reports-body' : 'reports-body is-open'}>
      <div className="rows">{children}</div>
      <div className="entries">
        <Entries {...open} />
      </div>
    </div>
  )
}
