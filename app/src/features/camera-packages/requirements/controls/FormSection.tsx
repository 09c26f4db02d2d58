import { ChevronDown } from 'lucide-react'
import { type ReactNode, useId, useState } from 'react'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'

interface FormSectionProps {
  title: string
  /** What is chosen, in a few words: phones show it in place of the fields until the section is opened. */
  summary?: readonly (string | number | false | null | undefined)[]
  /** Buttons beside the title. */
  actions?: ReactNode
  children: ReactNode
}

/** A named row of the form. */
export function FormSection({ title, summary = [], actions, children }: FormSectionProps) {
  const id = useId()
  const isPhone = useMediaQuery('(max-width: 767px)')
  const [isOpen, setIsOpen] = useState(false)
  const isShown = !isPhone || isOpen
  return (
    <section className="req-section" aria-labelledby={id}>
      <h2 id={id}>
        {isPhone ? (
          <button type="button" aria-expanded={isOpen} onClick={() => setIsOpen(!isOpen)}>
            {title}
            <span className="clip">{summary.filter(Boolean).join(' · ')}</span>
            <ChevronDown />
          </button>
        ) : (
          title
        )}
      </h2>
      {isShown && (
        <div className="req-body">
          {children}
          {actions && <div className="req-actions">{actions}</div>}
        </div>
      )}
    </section>
  )
}
