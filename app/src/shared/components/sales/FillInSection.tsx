import type { LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'
import { flushSync } from 'react-dom'
import { EnterLeadsOn } from '../EnterLeadsOn'
import './FillInSection.css'

interface FillInSectionProps {
  icon: LucideIcon
  /** What is missing. */
  title: string
  children: ReactNode
}

/** Goes to the next empty field, also of another section, and from the last one back to what was passed over. */
function leadOn(field: HTMLInputElement): boolean {
  flushSync(() => {}) // A day that Enter has just ended may have filled in the next field.
  const fields = [...(field.form?.querySelectorAll<HTMLInputElement>('.sales-fill-in input') ?? [])]
  const place = fields.indexOf(field)
  const next = [...fields.slice(place + 1), ...fields.slice(0, place)].find(({ value }) => !value.trim())
  next?.focus()
  return !!next
}

/** Something that a paper lacks, with its fields: nobody has to leave the dialog for it. */
export function FillInSection({ icon: Icon, title, children }: FillInSectionProps) {
  return (
    <section className="sales-fill-in" aria-label={title}>
      <h3>
        <Icon aria-hidden="true" />
        {title}
      </h3>
      <EnterLeadsOn className="fields" onEnter={leadOn}>
        {children}
      </EnterLeadsOn>
    </section>
  )
}
