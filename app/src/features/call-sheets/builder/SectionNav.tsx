/*
 * Lists the sections of a sheet as buttons and reports the id of the one clicked. It keeps no
 * state: the parent decides which section is current and which are marked as changed.
 */
import { TriangleAlert } from 'lucide-react'
import { useTranslation } from '@/i18n'
import type { BuilderSection } from './sheetSections'
import './SectionNav.css'

interface SectionNavProps {
  sections: readonly BuilderSection[]
  /** Sections in which the project has changed. */
  marked: ReadonlySet<string>
  activeId: string | undefined
  onSelect: (id: string) => void
}

export function SectionNav({ sections, marked, activeId, onSelect }: SectionNavProps) {
  const { t } = useTranslation()
  // With no activeId, no button is current. A count of 0 is hidden just like a missing one, as
  // Boolean turns both into false.
  return (
    <nav className="sheet-nav" aria-label={t('callSheet.sections.label', 'Parts of the call sheet')}>
      {sections.map(({ id, title, count }) => (
        <button
          key={id}
          type="button"
          aria-current={id === activeId ? 'location' : undefined}
          onClick={() => onSelect(id)}
        >
          <span className="grow clip">{title}</span>
          {marked.has(id) && <TriangleAlert aria-label={t('callSheet.drift.changed', 'Project changed')} />}
          {Boolean(count) && <small>{count}</small>}
        </button>
      ))}
    </nav>
  )
}
