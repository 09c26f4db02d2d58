import { useDeferredValue, useMemo, useState } from 'react'
import { Link } from 'react-router'
import { useTranslation } from '@/i18n'
import { SearchField } from '@/shared/components'
import { Marked } from '@/shared/components/Marked'
import { DocumentationCategoryNav } from './DocumentationCategoryNav'
import { documentAddress } from './lib/documentAddress'
import { listedDocuments } from './lib/documentationIndex'
import { type FoundHeading, searchHeadings } from './lib/documentHeadings'
import './DocumentationSearch.css'

/** The library, or what somebody looks for in the headings of all its documents. */
export function DocumentationSearch({ onNavigate }: { onNavigate?: () => void }) {
  const { t } = useTranslation()
  const [query, setQuery] = useState('')
  const wanted = useDeferredValue(query)
  const found = useMemo(() => searchHeadings(wanted), [wanted])
  return (
    <>
      <SearchField
        label={t('documentation.searchHeadings', 'Search headings')}
        value={query}
        onChange={setQuery}
      />
      {wanted.trim() ? (
        <Results found={found} query={wanted} onNavigate={onNavigate} />
      ) : (
        <DocumentationCategoryNav docsList={listedDocuments} onNavigate={onNavigate} />
      )}
    </>
  )
}

interface ResultsProps {
  found: readonly FoundHeading[]
  query: string
  onNavigate?: () => void
}

function Results({ found, query, onNavigate }: ResultsProps) {
  const { t } = useTranslation()
  if (!found.length)
    return (
      <p className="muted documentation-none" role="status">
        {t('documentation.nothingFound', 'No heading says “{query}”.', { query: query.trim() })}
      </p>
    )
  return (
    <nav className="documentation-found" aria-label={t('documentation.found', 'Found headings')}>
      {found.map(({ document, heading }) => {
        const to = documentAddress(document) + (heading ? `#${heading.id}` : '')
        return (
          <Link key={to} to={to} onClick={onNavigate}>
            <span>
              <Marked text={heading?.title ?? document.title} query={query} />
            </span>
            {heading && <small className="muted clip">{document.title}</small>}
          </Link>
        )
      })}
    </nav>
  )
}
