import { ChevronDown } from 'lucide-react'
import { createContext, type ReactNode, useContext, useId, useMemo, useState } from 'react'
import { useTranslation } from '@/i18n'
import { CoEdited } from '@/shared/components/collab/CoEdited'
import './FormSection.css'

interface OpenSections {
  /** What the form describes, as others of a shared project know it. */
  recordId: string
  titles: ReadonlySet<string>
  toggle: (title: string) => void
  isReadOnly: boolean
}

const SectionsContext = createContext<OpenSections>({
  recordId: 'project.requirements',
  titles: new Set(),
  toggle: () => undefined,
  isReadOnly: false,
})

/** Keeps a section open while somebody goes through the cameras. */
export function FormSections({
  recordId,
  isReadOnly,
  children,
}: Pick<OpenSections, 'recordId' | 'isReadOnly'> & { children: ReactNode }) {
  const [titles, setTitles] = useState<ReadonlySet<string>>(new Set())
  const value = useMemo(
    () => ({
      recordId,
      titles,
      toggle: (title: string) =>
        setTitles((before) => {
          const next = new Set(before)
          if (!next.delete(title)) next.add(title)
          return next
        }),
      isReadOnly,
    }),
    [recordId, titles, isReadOnly],
  )
  return <SectionsContext value={value}>{children}</SectionsContext>
}

interface FormSectionProps {
  /** The same wherever these values can be edited: one person at a time does. */
  name: string
  title: string
  /** What is chosen, in a few words. */
  summary?: readonly (string | number | false | null | undefined)[]
  /** The values of the summary are those of the camera package, and can be changed there too. */
  isOfPackage?: boolean
  /** Buttons below the fields. */
  actions?: ReactNode
  children: ReactNode
}

/** A part of the form: one line with its values, which opens its fields. */
export function FormSection({ name, title, summary = [], isOfPackage, actions, children }: FormSectionProps) {
  const { t } = useTranslation()
  const id = useId()
  const { recordId, titles, toggle, isReadOnly } = useContext(SectionsContext)
  const isOpen = titles.has(title)
  const values = summary.filter(Boolean).join(' · ')
  return (
    <section className="req-section" aria-labelledby={id}>
      <h2>
        <button type="button" aria-expanded={isOpen} onClick={() => toggle(title)}>
          <span id={id}>{title}</span>
          <span className="values">
            <span className="clip">{values}</span>
            {isOfPackage && values && (
              <small>{t('project.requirements.fromPackage', 'from Camera Package')}</small>
            )}
          </span>
          <ChevronDown />
        </button>
      </h2>
      {isOpen && (
        <CoEdited id={`${recordId}.${name}`}>
          {/* Here and not around the form: who may only look opens sections too. */}
          <fieldset className="req-body" disabled={isReadOnly} aria-labelledby={id}>
            {children}
            {actions && <div className="req-actions">{actions}</div>}
          </fieldset>
        </CoEdited>
      )}
    </section>
  )
}
