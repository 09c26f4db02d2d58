import { ChevronRight } from 'lucide-react'
import { type ReactNode, useState } from 'react'

interface ReportFoldProps {
  /** An icon, or the tape of a camera. */
  mark: ReactNode
  title: string
  /** What the folded part says, in one line. */
  summary: string
  onFocus: () => void
  children: ReactNode
}

/** A part of the report, closed to the line that it comes to. Opening another one closes it. */
export function ReportFold({ mark, title, summary, onFocus, children }: ReportFoldProps) {
  const [isOpen, setIsOpen] = useState(false)
  return (
    <details
      name="daily-report"
      onFocus={onFocus}
      onToggle={({ currentTarget }) => setIsOpen(currentTarget.open)}
    >
      <summary>
        <span className="mark">{mark}</span>
        <b className="clip">{title}</b>
        <span className="values clip">{summary}</span>
        <ChevronRight />
      </summary>
      {isOpen && <div className="report-fields">{children}</div>}
    </details>
  )
}
