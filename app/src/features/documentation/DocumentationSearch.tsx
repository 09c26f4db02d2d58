import { type ReactNode, useDeferredValue, useMemo, useState } from 'react'
import { Link, useLocation } from 'react-router'
import { useQuery } from '@/core/query'
import { useTranslation } from '@/i18n'
import { SearchField } from '@/shared/components'
import { Marked } from '@/shared/components/Marked'
import { tokenizeSearchQuery, withoutFillers } from '@/shared/utils/searchUtils'
import { DocumentationCategoryNav } from './DocumentationCategoryNav'
import { askInEnglish } from './lib/askInEnglish'
import { documentAt, listedDocuments } from './lib/documentationIndex'
import type { FoundHeading } from './lib/documentHeadings'
import { loadGuideIndex } from './lib/guideIndex'
import { addressOf, searchDocuments } from './lib/searchDocuments'
import './DocumentationSearch.css'

interface DocumentationSearchProps {
  onNavigate?: () => void
  /** Stands above the library until somebody types. */
  children?: ReactNode
}

/** The library, or what somebody looks for in it. */
export function DocumentationSearch({ onNavigate, children }: DocumentationSearchProps) {
  const { t, locale } = useTranslation()
  const [query, setQuery] = useState('')
  const wanted = useDeferredValue(query)
  // Until the texts are there, or if they can't be had, headings alone are searched.
  const { data: guides } = useQuery({
    queryKey: ['documentation', 'guides'],
    queryFn: loadGuideIndex,
    staleTime: Number.POSITIVE_INFINITY,
  })
  const { data: germanWords } = useQuery({
    queryKey: ['documentation', 'germanWords'],
    queryFn: async () => (await import('virtual:german-words')).default,
    enabled: locale === 'de',
    staleTime: Number.POSITIVE_INFINITY,
  })
  const asked = useMemo(
    () => (guides && germanWords ? askInEnglish(wanted, germanWords, guides) : wanted),
    [wanted, guides, germanWords],
  )
  const found = useMemo(() => searchDocuments(asked, guides), [asked, guides])
  return (
    <>
      <SearchField label={t('documentation.search', 'Search documents')} value={query} onChange={setQuery} />
      {wanted.trim() ? (
        <Results found={found} query={wanted} asked={asked} onNavigate={onNavigate} />
      ) : (
        <>
          {children}
          <DocumentationCategoryNav docsList={listedDocuments} onNavigate={onNavigate} />
        </>
      )}
    </>
  )
}

interface ResultsProps {
  found: readonly FoundHeading[]
  query: string
  /** The query in the language of the documents. */
  asked: string
  onNavigate?: () => void
}

function Results({ found, query, asked, onNavigate }: ResultsProps) {
  const { t } = useTranslation()
  const shown = documentAt(useLocation().pathname)
  if (!found.length) {
    return (
      <p className="muted documentation-none" role="status">
        {t('documentation.nothingFound', 'No document says “{query}”.', { query: query.trim() })}
      </p>
    )
  }
  const words = tokenizeSearchQuery(withoutFillers(asked))
  return (
    <nav className="documentation-found" aria-label={t('documentation.found', 'Found sections')}>
      {found.map((one) => {
        const { document, heading } = one
        const to = addressOf(one)
        return (
          // Within a document nothing is added to the way back: it leads to the document before.
          <Link key={to} to={to} replace={document.path === shown?.path} onClick={onNavigate}>
            <span>
              <Marked text={heading?.title ?? document.title} query={words} />
            </span>
            {heading && <small className="muted clip">{document.title}</small>}
          </Link>
        )
      })}
    </nav>
  )
}
