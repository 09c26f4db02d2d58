import type { LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'
import './FillInSection.css'

interface FillInSectionProps {
  icon: LucideIcon
  /** What is missing. */
  title: string
  children: ReactNode
}

/** Something that a paper lacks, with its fields: nobody has to leave the dialog for it. */
export function FillInSection({ icon: Icon, title, children }: FillInSectionProps) {
  return (
    <section className="sales-fill-in" aria-label={title}>
      <h3>
        <Icon aria-hidden="true" />
        {title}
      </h3>
      <div className="fields">{children}</div>
    </section>
  )
}
