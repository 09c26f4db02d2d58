import { useTranslation } from '@/i18n'
import { numberFormat } from '@/shared/utils/numberFormat'
import type { IconComponent } from '../Button'
import './Facets.css'

export interface Facet {
  id: string
  label: string
  /** How many entries it has, where that says something. */
  count: number | undefined
  icon?: IconComponent
  isCurrent: boolean
  /** The entry belongs to the one above it, and stands further in. */
  isSub?: boolean
  onSelect: () => void
}

interface FacetsProps {
  label: string
  /** Parts of the list. A text among them is a caption. */
  entries: readonly (Facet | string)[]
}

/** What part of a list is shown, with how much there is; on phones a row of pills. */
export function Facets({ label, entries }: FacetsProps) {
  const { locale } = useTranslation()
  return (
    <nav className="facets" aria-label={label} data-tour="list-filters">
      <ul>
        {entries.map((entry) =>
          typeof entry === 'string' ? (
            <li key={entry} className="caps desk">
              {entry}
            </li>
          ) : (
            <li key={entry.id}>
              <button
                type="button"
                className={entry.isSub ? 'sub' : undefined}
                aria-current={entry.isCurrent || undefined}
                onClick={entry.onSelect}
              >
                {entry.icon && <entry.icon />}
                <span className="grow">{entry.label}</span>
                {entry.count !== undefined && <small>{numberFormat(locale).format(entry.count)}</small>}
              </button>
            </li>
          ),
        )}
      </ul>
    </nav>
  )
}
