import { useMemo } from 'react'
import { scrollToAnchor } from '@/shared/utils/scrollToAnchor'
import { useHeadingInView } from './useHeadingInView'
import './SectionLinks.css'

interface SectionLinksProps {
  /** Names the list, such as "On this page". */
  label: string
  /** The sections, each by the id of its heading. */
  sections: readonly { id: string; title: string }[]
  /** Runs after a press on a link, such as to close the sheet around the list. */
  onFollow?: () => void
}

/** The sections of a long text, with the one that is being read marked. */
export function SectionLinks({ label, sections, onFollow }: SectionLinksProps) {
  const ids = useMemo(() => sections.map(({ id }) => id), [sections])
  const current = useHeadingInView(ids)
  return (
    <nav className="documentation-section-links" aria-label={label}>
      {sections.map(({ id, title }) => (
        <a
          key={id}
          href={`#${encodeURIComponent(id)}`}
          aria-current={id === current ? 'location' : undefined}
          onClick={(event) => {
            onFollow?.()
            scrollToAnchor(event)
          }}
        >
          {title}
        </a>
      ))}
    </nav>
  )
}
