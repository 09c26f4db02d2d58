import { ChevronRight } from 'lucide-react'
import { type ReactNode, useState } from 'react'

interface ContractSectionProps {
  title: string
  /** What the folded section comes to, in a line. */
  summary?: string
  /** Whether the section begins open: something is missing, or most people come for it. */
  isOpen?: boolean
  children: ReactNode
}

/** A part of a contract's form, folded to the line that it comes to. */
export function ContractSection({ title, summary, isOpen = false, children }: ContractSectionProps) {
  const [startsOpen] = useState(isOpen)
  return (
    <details open={startsOpen}>
      <summary>
        <ChevronRight />
        <b>{title}</b> <span className="muted">{summary}</span>
      </summary>
      <div className="fields">{children}</div>
    </details>
  )
}
