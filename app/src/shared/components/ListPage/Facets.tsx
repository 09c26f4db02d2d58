import { ChevronDown } from 'lucide-react'
import { useContext } from 'react'
import { useTranslation } from '@/i18n'
import { numberFormat } from '@/shared/utils/numberFormat'
import { Button, type IconComponent } from '../Button'
import { Menu } from '../Menu'
import { FoldedParts } from './listContext'
import './Facets.css'

export interface Facet {
  id: string
  label: string
  /** How many entries the part has, where that says something. */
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
  if (useContext(FoldedParts)) return <PartsMenu label={label} entries={entries} />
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

/** The facets in a single button, which says what is shown now. */
function PartsMenu({ label, entries }: FacetsProps) {
  const { locale } = useTranslation()
  const current = entries.find((entry) => typeof entry !== 'string' && entry.isCurrent) as Facet | undefined
  const name = current?.label ?? label
  return (
    <Menu
      trigger={
        <Button aria-label={`${label}: ${name}`} data-tour="list-filters">
          {name}
          <ChevronDown />
        </Button>
      }
      items={entries.map((entry) =>
        typeof entry === 'string'
          ? 'line'
          : {
              label: entry.label,
              icon: entry.icon,
              detail: entry.count !== undefined && numberFormat(locale).format(entry.count),
              checked: entry.isCurrent,
              closes: true,
              onSelect: entry.onSelect,
            },
      )}
    />
  )
}
